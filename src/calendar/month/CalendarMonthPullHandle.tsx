import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import { Path, Svg } from 'react-native-svg';
import { useNativeDriver } from '#/design/motion/nativeDriver';
import { PressTarget } from '#/design/motion/PressTarget';
import { useReducedMotion } from '#/design/motion/reducedMotion';
import { useDrag } from '#/design/motion/useDrag';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { calendarDisclosureTarget } from './disclosureDrag';

interface CalendarMonthPullHandleProps {
  expanded: boolean;
  onExpand: () => void;
  onCollapse: () => void;
  onDragStart: () => void;
  onDrag: (dy: number) => void;
  onDragEnd: (dy: number, vy: number, cancelled: boolean) => void;
}

/** Opens and closes the month: by a press, or pulled up and down. */
export function CalendarMonthPullHandle({
  expanded,
  onExpand,
  onCollapse,
  onDragStart,
  onDrag,
  onDragEnd,
}: CalendarMonthPullHandleProps) {
  const theme = useXeltoTheme();
  const nudge = useNudge(expanded);
  const toggle = expanded ? onCollapse : onExpand;
  const drag = useDrag({
    axis: 'y',
    slack: 8,
    onStart() {
      nudge.setValue(0);
      onDragStart();
    },
    onMove: onDrag,
    onEnd(dy, vy, cancelled) {
      onDragEnd(dy, vy, cancelled);
      if (calendarDisclosureTarget(expanded, dy, vy, cancelled) !== expanded) toggle();
    },
  });
  return (
    <View {...drag.handlers} style={drag.style}>
      <PressTarget
        accessibilityLabel={t(expanded ? 'native.n3ada1850badb' : 'native.nf8a2afb52517')}
        expanded={expanded}
        hitSlop={{ top: 6, bottom: 6 }}
        onPressIn={() => nudge.setValue(0)}
        onPress={() => drag.wasDragged() || toggle()}
        style={({ pressed }) => [styles.handle, pressed && styles.pressed]}
      >
        <Animated.View style={{ transform: [{ translateY: nudge }] }}>
          <Svg width={20} height={8} viewBox="0 0 20 8">
            <Path
              d={expanded ? 'M2 6 L10 2 L18 6' : 'M2 2 L10 6 L18 2'}
              fill="none"
              stroke={theme.textMuted}
              strokeWidth={1.5}
              strokeLinecap="round"
              strokeLinejoin="round"
            />
          </Svg>
        </Animated.View>
      </PressTarget>
    </View>
  );
}

/** A moment after each change the chevron hints at the way the handle can be pulled. */
function useNudge(expanded: boolean): Animated.Value {
  const still = useReducedMotion();
  const [offset] = useState(() => new Animated.Value(0));
  useEffect(() => {
    if (still) return undefined;
    const move = (toValue: number, duration: number, delay = 0) =>
      Animated.timing(offset, {
        toValue,
        duration,
        delay,
        easing: Easing.out(Easing.quad),
        isInteraction: false,
        useNativeDriver,
      });
    const hint = Animated.sequence([move(expanded ? -2 : 2, 180, 650), move(0, 160)]);
    hint.start();
    return () => {
      hint.stop();
      offset.setValue(0);
    };
  }, [expanded, still, offset]);
  return offset;
}

const styles = StyleSheet.create({
  handle: { height: 32, minHeight: 32 },
  pressed: { opacity: 0.7 },
});
