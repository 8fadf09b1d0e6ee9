import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { Animated, Easing, type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import { useReducedMotion } from '#/design/motion/reducedMotion';
import { clamp } from '#/platform/clamp';
import { inertProps } from '#/platform/inert';
import { CalendarMonthPullHandle } from './CalendarMonthPullHandle';
import { calendarDisclosureTarget } from './disclosureDrag';

interface CalendarDisclosureProps {
  /** Whether the month is open; its owner is told what the user wants. */
  expanded: boolean;
  onExpand: () => void;
  onCollapse: () => void;
  header: ReactNode;
  week: ReactNode;
  month: ReactNode;
}

/**
 * One week that opens into its month. The way between the two is an animated value, never state:
 * while it runs nothing else on the screen is drawn again.
 */
export function CalendarDisclosure({ header, week, month, ...handle }: CalendarDisclosureProps) {
  const { expanded } = handle;
  const still = useReducedMotion();
  const [progress] = useState(() => new Animated.Value(expanded ? 1 : 0));
  const [heights, setHeights] = useState({ week: 100, month: 292 });
  const dragStart = useRef(0);

  useLayoutEffect(() => {
    settle(progress, expanded, still);
    return () => progress.stopAnimation();
  }, [progress, expanded, still]);

  const measure =
    (slot: keyof typeof heights) =>
    ({ nativeEvent }: LayoutChangeEvent) => {
      const { height } = nativeEvent.layout;
      setHeights((known) =>
        height > 0 && Math.abs(height - known[slot]) >= 1 ? { ...known, [slot]: height } : known,
      );
    };
  const between = (inputRange: number[], outputRange: number[]) =>
    progress.interpolate({ inputRange, outputRange });
  return (
    <View>
      {header}
      <Animated.View
        style={[styles.viewport, { height: between([0, 1], [heights.week, heights.month]) }]}
      >
        <Animated.View
          {...inertProps(expanded)}
          onLayout={measure('week')}
          style={[styles.layer, { opacity: between([0, 0.35, 1], [1, 0, 0]) }]}
        >
          {week}
        </Animated.View>
        <Animated.View
          {...inertProps(!expanded)}
          onLayout={measure('month')}
          style={[styles.layer, { opacity: between([0, 0.25, 1], [0, 0, 1]) }]}
        >
          {month}
        </Animated.View>
      </Animated.View>
      <CalendarMonthPullHandle
        {...handle}
        onDragStart={() =>
          progress.stopAnimation((value) => {
            dragStart.current = value;
          })
        }
        onDrag={(dy) => {
          const range = Math.max(1, heights.month - heights.week);
          progress.setValue(clamp(dragStart.current + dy / range, 0, 1));
        }}
        onDragEnd={(...drag) =>
          settle(progress, calendarDisclosureTarget(expanded, ...drag), still)
        }
      />
    </View>
  );
}

/** From wherever it stands to the month or the week. */
function settle(progress: Animated.Value, open: boolean, still: boolean): void {
  const toValue = open ? 1 : 0;
  progress.stopAnimation();
  if (still) {
    progress.setValue(toValue);
    return;
  }
  Animated.timing(progress, {
    toValue,
    duration: 170,
    easing: Easing.out(Easing.cubic),
    isInteraction: false,
    // Heights can't be animated beside the script.
    useNativeDriver: false,
  }).start();
}

const styles = StyleSheet.create({
  viewport: { overflow: 'hidden' },
  layer: { position: 'absolute', top: 0, left: 0, right: 0 },
});
