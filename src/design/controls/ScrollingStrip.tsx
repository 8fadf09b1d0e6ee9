/*
 * Wraps a horizontal scroll view that places itself: with the chosen item in the middle, at the
 * far end, or left at the start. Placement runs again when the content changes size or the visible
 * width changes, since both decide where an item lies. Scroll offset and visible width are kept in
 * refs, so scrolling causes no new render. The optional arrows work from that stored offset.
 */
import { type ReactNode, type RefObject, useRef } from 'react';
import {
  type HostInstance,
  ScrollView,
  type ScrollViewInstance,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { t } from '#/locale/translate';
import { PressTarget } from '../motion/PressTarget';
import { Icon } from '../text/Icon';
import { useXeltoTheme } from '../theme/provider';

interface ScrollingStripProps {
  arrows?: boolean;
  /** The first options stand at the right end. */
  fromEnd: boolean;
  /** The chosen item: the row opens where that one is seen. */
  chosen?: RefObject<HostInstance | null>;
  style?: StyleProp<ViewStyle>;
  contentStyle?: StyleProp<ViewStyle>;
  children: ReactNode;
}

const SCROLL_STEP = 160;

/** A row that scrolls sideways and opens where its first item stands, unless another is chosen. */
export function ScrollingStrip({
  arrows = false,
  fromEnd,
  chosen,
  style,
  contentStyle,
  children,
}: ScrollingStripProps) {
  const theme = useXeltoTheme();
  const scroll = useRef<ScrollViewInstance>(null);
  const offset = useRef(0);
  const room = useRef(0);
  // Puts the chosen item in the middle: at left 500 and width 100 in a room of 300, x is 500 -
  // (300 - 100) / 2 = 400, which leaves 100 on either side. An item at left 50 would give -50, so
  // x is held at 0. The item is measured against the content, not the window, so the current
  // scroll position doesn't change the result.
  const open = () => {
    const content = scroll.current?.getInnerViewRef();
    if (chosen?.current && content) {
      chosen.current.measureLayout(content, (left, _top, width) => {
        const x = left - (room.current - width) / 2;
        scroll.current?.scrollTo({ x: Math.max(0, x), animated: false });
      });
    } else if (fromEnd) scroll.current?.scrollToEnd({ animated: false });
  };
  const view = (
    <ScrollView
      ref={scroll}
      horizontal
      nestedScrollEnabled
      keyboardShouldPersistTaps="handled"
      directionalLockEnabled
      showsHorizontalScrollIndicator={false}
      scrollEventThrottle={16}
      onScroll={({ nativeEvent }) => {
        offset.current = nativeEvent.contentOffset.x;
      }}
      onContentSizeChange={open}
      onLayout={({ nativeEvent }) => {
        const { width } = nativeEvent.layout;
        // A layout event with the same width must not place the row again, or it would undo the
        // user's scrolling. The stored width starts at 0, so the first real layout gets through.
        if (room.current === width) return;
        room.current = width;
        // With less room than before, the chosen one could be out of sight.
        open();
      }}
      style={[styles.scroll, style]}
      contentContainerStyle={[styles.content, fromEnd && styles.fromEnd, contentStyle]}
    >
      {children}
    </ScrollView>
  );
  if (!arrows) return view;
  const arrow = (side: 'left' | 'right') => (
    <PressTarget
      accessibilityLabel={arrowLabels[side]()}
      hitSlop={2}
      onPress={() => {
        // Counts from the last reported offset: from 300 a press on the right goes to 460, while
        // from 100 a press on the left gives -60, which becomes 0.
        const x = offset.current + (side === 'left' ? -SCROLL_STEP : SCROLL_STEP);
        scroll.current?.scrollTo({ x: Math.max(0, x), animated: true });
      }}
      style={styles.arrow}
    >
      <Icon
        name={side === 'left' ? 'ion/chevron-back' : 'ion/chevron-forward'}
        size={20}
        color={theme.text}
      />
    </PressTarget>
  );
  return (
    <View style={styles.withArrows}>
      {arrow('left')}
      {view}
      {arrow('right')}
    </View>
  );
}

/**
 * Functions rather than texts, so that the translation is looked up on render and not once when
 * the module loads.
 */
const arrowLabels = {
  left: () => t('dsControls.metricsLeft'),
  right: () => t('dsControls.metricsRight'),
};

/**
 * `content` grows to fill the row; without that, `justifyContent` in `fromEnd` would have no spare
 * room in which to push a few short items to the right.
 */
const styles = StyleSheet.create({
  // Room for the ring around what has the focus.
  scroll: { flexGrow: 0, flexShrink: 1, margin: -4 },
  content: { flexGrow: 1, padding: 4 },
  fromEnd: { justifyContent: 'flex-end' },
  withArrows: { flexDirection: 'row', alignItems: 'center' },
  arrow: { width: 44, minWidth: 44 },
});
