/*
 * Draws a panel that slides up from the bottom edge, with an optional title row, a scrolling body
 * and an optional footer. The owner's `visible` says what is wanted, while `mounted` from
 * `useSheetMotion` keeps the modal open until the way out has ended. In between, the modal is told
 * that it is leaving, so its content is still drawn but takes no presses.
 */
import { type ReactNode, useContext, useLayoutEffect, useRef, useState } from 'react';
import { Animated, Easing, StyleSheet, useWindowDimensions, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { besideContent, contentColumn } from '../layout';
import { useNativeDriver } from '../motion/nativeDriver';
import { useReducedMotion } from '../motion/reducedMotion';
import { Row } from '../Row';
import { DSGlassSurface } from '../surfaces/DSGlassSurface';
import { FormScrollView } from '../surfaces/FormScrollView';
import { ChartText } from '../text/ChartText';
import { dsColors } from '../theme/designTokens';
import { useXeltoTheme } from '../theme/provider';
import { ModalBase } from './ModalBase';
import { SheetCross } from './SheetCross';

/**
 * How far below its place the sheet starts and ends, in points.
 */
const TRAVEL = 700;

/** Slides a sheet in and out; it stays mounted until it has left the screen. */
function useSheetMotion(visible: boolean) {
  const reduced = useReducedMotion();
  const [offset] = useState(() => new Animated.Value(TRAVEL));
  const [mounted, setMounted] = useState(visible);
  // What `visible` was when the effect last ran. A ref, because an animation's callback needs the
  // present value, not the one it closed over.
  const shown = useRef(false);
  // Set while rendering, so React renders again before anything is committed and the content is
  // there when the effect starts the spring.
  if (visible && !mounted) setMounted(true);

  useLayoutEffect(() => {
    const wasShown = shown.current;
    shown.current = visible;
    // An open sheet doesn't come in again when the system's answer about motion arrives.
    if (reduced || visible === wasShown) {
      // Goes straight to the end state. This also covers a first render while closed, and motion
      // being reduced halfway through a closing, which then unmounts at once.
      offset.setValue(visible ? 0 : TRAVEL);
      setMounted(visible);
      return undefined;
    }
    // Opening starts from the bottom even if a closing was under way; a closing starts from
    // wherever the sheet is.
    if (visible) offset.setValue(TRAVEL);
    const animation = visible
      ? Animated.spring(offset, { toValue: 0, tension: 72, friction: 12, useNativeDriver })
      : Animated.timing(offset, {
          toValue: TRAVEL,
          duration: 280,
          easing: Easing.in(Easing.cubic),
          useNativeDriver,
        });
    // Called for a stopped animation as well as for one that ran to its end.
    animation.start(() => {
      // The sheet may have been opened again before this is reported.
      if (!shown.current) setMounted(false);
    });
    // Cleanup comes before the next run updates `shown`. If stopping a closing reports its end at
    // once, `mounted` turns false although the sheet is wanted again; the check during render then
    // sets it back.
    return () => animation.stop();
  }, [visible, reduced, offset]);

  return { mounted, offset };
}

interface DSBottomSheetProps {
  visible: boolean;
  /**
   * Only asks: the sheet stays until the owner sets `visible` to false.
   */
  onClose: () => void;
  /**
   * Without it the whole row is left out, and with it the subtitle, the icon and the cross.
   */
  title?: ReactNode;
  subtitle?: ReactNode;
  /** Stands before the title. */
  icon?: ReactNode;
  /**
   * Stands below the scrolling body, so it doesn't scroll away.
   */
  footer?: ReactNode;
  children?: ReactNode;
}

export function DSBottomSheet({
  visible,
  onClose,
  title,
  subtitle,
  icon,
  footer,
  children,
}: DSBottomSheetProps) {
  const theme = useXeltoTheme();
  const { width: windowWidth, height } = useWindowDimensions();
  // Paddings at the sides are shares of this width rather than of the window, so they stop growing
  // where the content does.
  const width = windowWidth - 2 * besideContent(windowWidth);
  // Zero where no provider stands above. The panel's bottom padding is the larger of this and 1%
  // of the height, not their sum: at a height of 800, an inset of 34 gives 34 and none gives 8.
  const bottomInset = useContext(SafeAreaInsetsContext)?.bottom ?? 0;
  const { mounted, offset } = useSheetMotion(visible);
  const dark = theme.name === 'dark';
  const line = dark ? dsColors.fg4Dark : dsColors.surfaceSunken;
  const side = width * 0.05;
  // With a title, the cross is what screen readers close the sheet by, so `closeLabel` is null and
  // hides the area beside it from them; without one, undefined lets ModalBase use its own label.
  return (
    <ModalBase
      avoidKeyboard
      presentation="sheet"
      visible={mounted}
      leaving={!visible}
      closeLabel={title == null ? undefined : null}
      onRequestClose={onClose}
    >
      <Animated.View style={[styles.place, { transform: [{ translateY: offset }] }]}>
        <DSGlassSurface
          independent
          style={[
            styles.panel,
            {
              backgroundColor: theme.surfaceRaised,
              paddingBottom: Math.max(height * 0.01, bottomInset),
            },
          ]}
        >
          <View style={[styles.handle, { backgroundColor: line }]} />
          {title != null && (
            <Row
              style={[
                styles.titleRow,
                { paddingHorizontal: side, paddingVertical: height * 0.012 },
              ]}
            >
              {icon}
              <View style={styles.titles}>
                <ChartText accessibilityRole="header" style={[styles.title, { color: theme.text }]}>
                  {title}
                </ChartText>
                {subtitle && (
                  <ChartText kind="smallTight" tone="subtle" style={styles.subtitle}>
                    {subtitle}
                  </ChartText>
                )}
              </View>
              <SheetCross
                size={18}
                color={theme.textSubtle}
                hitSlop={10}
                onClose={onClose}
                style={styles.close}
              />
            </Row>
          )}
          <FormScrollView
            bounces={false}
            showsVerticalScrollIndicator={false}
            style={styles.body}
            contentContainerStyle={{
              ...contentColumn,
              paddingHorizontal: width * 0.04,
              paddingTop: height * 0.005,
              paddingBottom: height * 0.015,
            }}
          >
            {children}
          </FormScrollView>
          {footer && (
            <View style={[styles.line, { borderTopColor: line }]}>
              <Row
                style={[
                  styles.footer,
                  {
                    paddingHorizontal: side,
                    paddingTop: height * 0.012,
                    paddingBottom: height * 0.02,
                  },
                ]}
              >
                {footer}
              </Row>
            </View>
          )}
        </DSGlassSurface>
      </Animated.View>
    </ModalBase>
  );
}

/**
 * The height is capped at `place`. Panel and body may shrink, so long content scrolls while the
 * title and footer stay in view.
 */
const styles = StyleSheet.create({
  place: { position: 'absolute', left: 0, right: 0, bottom: 0, maxHeight: '82%' },
  panel: { flexShrink: 1, borderTopLeftRadius: 24, borderTopRightRadius: 24 },
  handle: {
    alignSelf: 'center',
    width: 40,
    height: 4,
    marginTop: 10,
    marginBottom: 2,
    borderRadius: 2,
  },
  titleRow: {
    ...contentColumn,
    alignItems: 'flex-start',
    justifyContent: 'space-between',
    gap: 12,
  },
  titles: { flex: 1 },
  title: { fontFamily: 'IRANSansX-Bold', fontSize: 15, fontWeight: '700' },
  subtitle: { marginTop: 4 },
  /** The cross stands where the lines below end, and its touch area reaches beyond. */
  close: { margin: -15 },
  body: { flexGrow: 0, flexShrink: 1 },
  line: { borderTopWidth: 1 },
  footer: { ...contentColumn, justifyContent: 'space-between', gap: 12 },
});
