/*
 * Holds a sheet at the bottom edge over a frosted backdrop and moves it in and out of view. The
 * visible prop drives useSheetMotion, which keeps the modal mounted through the way out and hands
 * back two animated values: offset moves the sheet, opacity fades the backdrop. A press on the
 * backdrop or the system's way back just calls onRequestClose; the sheet leaves once the caller
 * turns visible to false.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useNativeDriver } from '#/design/motion/nativeDriver';
import { PressTarget } from '#/design/motion/PressTarget';
import { useReducedMotionPreference } from '#/design/motion/reducedMotion';
import { AppModal } from '#/design/sheets/AppModal';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { Gradient } from '#/platform/Gradient';
import { ModalFrostBackdrop } from './ModalFrostBackdrop';

/**
 * Distance in layout pixels between the resting place, offset 0, and the lowered place where the
 * sheet starts and ends.
 */
const TRAVEL = 520;

const looks = {
  dark: { fill: '#29302AF5', border: '#FFFFFF33', sheen: ['#FFFFFF14', '#FFFFFF05'] },
  light: { fill: '#F2F5F2FA', border: '#FFFFFFB3', sheen: ['#FFFFFF70', '#FFFFFF14'] },
};

/** Slides the sheet in and out; it stays mounted until it has left the screen. */
function useSheetMotion(visible: boolean) {
  const still = useReducedMotionPreference();
  const [mounted, setMounted] = useState(visible);
  // The lazy initialiser makes both values once, so an animation goes on across renders and
  // motion, as a dependency of the effect, never sets it off again.
  const [motion] = useState(() => ({
    offset: new Animated.Value(TRAVEL),
    opacity: new Animated.Value(0),
  }));
  // Set during render, not in the effect, so the modal is there in the same pass in which visible
  // turns true. The check on mounted ends the repeat after one round.
  if (visible && !mounted) setMounted(true);

  useEffect(() => {
    const { offset, opacity } = motion;
    // The system's answer takes a moment; the sheet comes in once, in the right way.
    if (still === undefined) return undefined;
    // With reduced motion both values jump to their end, and unmounting happens here because no
    // animation will call back.
    if (still) {
      offset.setValue(visible ? 0 : TRAVEL);
      opacity.setValue(visible ? 1 : 0);
      setMounted(visible);
      return undefined;
    }
    const fade = (toValue: number, duration: number, easing: (value: number) => number) =>
      Animated.timing(opacity, { toValue, duration, easing, useNativeDriver });
    if (visible) {
      // A sheet called back halfway through leaving also starts again from below.
      offset.setValue(TRAVEL);
      opacity.setValue(0);
    }
    const animation = Animated.parallel(
      visible
        ? [
            Animated.spring(offset, { toValue: 0, tension: 68, friction: 12, useNativeDriver }),
            fade(1, 240, Easing.out(Easing.ease)),
          ]
        : [
            Animated.timing(offset, {
              toValue: TRAVEL,
              duration: 260,
              easing: Easing.in(Easing.cubic),
              useNativeDriver,
            }),
            fade(0, 220, Easing.in(Easing.cubic)),
          ],
    );
    // Stopping an animation calls this too, with finished false. If visible turns true during the
    // way out, the cleanup stops that animation, and the check keeps the returning sheet from
    // being unmounted.
    animation.start(({ finished }) => {
      if (finished && !visible) setMounted(false);
    });
    return () => animation.stop();
  }, [visible, still, motion]);

  return { mounted, ...motion };
}

interface UpdateSheetFrameProps {
  visible: boolean;
  /** Asked for by a press beside the sheet or the system's way back; the sheet decides. */
  onRequestClose: () => void;
  children: ReactNode;
}

export function UpdateSheetFrame({ visible, onRequestClose, children }: UpdateSheetFrameProps) {
  const theme = useXeltoTheme();
  const { height } = useWindowDimensions();
  const { top } = useSafeAreaInsets();
  const { mounted, offset, opacity } = useSheetMotion(visible);
  // Has to stay below the hooks, whose order must be the same in every render.
  if (!mounted) return null;
  const look = looks[theme.name];
  return (
    <AppModal
      visible
      transparent
      animationType="none"
      statusBarTranslucent
      onRequestClose={onRequestClose}
    >
      <View style={styles.frame}>
        <Animated.View style={[StyleSheet.absoluteFill, { opacity }]}>
          <ModalFrostBackdrop dark={theme.name === 'dark'} />
          <PressTarget
            tabIndex={-1}
            accessibilityLabel={t('updater.close')}
            onPress={onRequestClose}
            style={StyleSheet.absoluteFill}
          />
        </Animated.View>
        <Animated.View
          aria-modal
          style={[
            styles.sheet,
            {
              maxHeight: height - top - 24,
              backgroundColor: look.fill,
              borderColor: look.border,
              transform: [{ translateY: offset }],
            },
          ]}
        >
          <Gradient colors={look.sheen} style={styles.sheen} />
          <View style={[styles.handle, { backgroundColor: theme.textDisabled }]} />
          {children}
        </Animated.View>
      </View>
    </AppModal>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, justifyContent: 'flex-end', alignItems: 'center' },
  sheet: {
    width: '100%',
    maxWidth: 560,
    overflow: 'hidden',
    borderWidth: 1,
    borderBottomWidth: 0,
    borderTopLeftRadius: 28,
    borderTopRightRadius: 28,
  },
  sheen: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  handle: { alignSelf: 'center', width: 44, height: 4, marginTop: 10, borderRadius: 2 },
});
