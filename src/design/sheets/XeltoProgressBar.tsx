/*
 * Turns a value and its maximum into a percentage and draws that as a gradient fill in a rounded
 * track. The same percentage drives the fill's width and, rounded, the value told to assistive
 * technology, which is why that scale runs from 0 to 100 whatever max is. A row of labels stands
 * above the track where at least one of the two is given.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { clamp } from '#/platform/clamp';
import { Gradient } from '#/platform/Gradient';
import { useReducedMotionPreference } from '../motion/reducedMotion';
import { DataText } from '../text/DataText';
import { type AccentTone, accentGradient } from '../theme/accents';
import { useXeltoTheme } from '../theme/provider';
import { neumorphicShadow } from '../theme/shadow';
import { type ThemeName, xeltoFonts, xeltoRadii } from '../theme/tokens';

interface XeltoProgressBarProps {
  value: number;
  max?: number;
  label?: string;
  valueLabel?: string;
  accent?: AccentTone;
  /** One flat colour in place of the accent's. */
  color?: string;
  animated?: boolean;
  accessibilityLabel?: string;
  size?: 'sm' | 'md';
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
}

function percentage(value: number, max: number): number {
  // A value or maximum that isn't finite, or a maximum of zero or less, counts as empty; the
  // division would otherwise yield NaN, Infinity or a wrong sign.
  if (!Number.isFinite(value) || !Number.isFinite(max) || max <= 0) return 0;
  // 3 of 8 gives 37.5; 7 of 5 gives 140 and is held at 100; -2 of 5 gives -40 and is held at 0.
  return clamp((value / max) * 100, 0, 100);
}

/** The fill's width; it grows from nothing once the system has said whether things may move. */
function useFill(percent: number, animated: boolean) {
  const reduced = useReducedMotionPreference(animated);
  // Created once and kept across renders; later percentages reach it through the effect. Without
  // animation it starts at its final width, so the first frame is already right.
  const [fill] = useState(() => new Animated.Value(animated ? 0 : percent));
  useEffect(() => {
    // Jumps to the value. If reduced motion is switched on halfway, the cleanup has stopped the
    // running animation before this.
    if (!animated || reduced) {
      fill.setValue(percent);
      return undefined;
    }
    // The preference isn't known yet, so the fill stays where it is; the effect runs again once
    // reduced changes.
    if (reduced === undefined) return undefined;
    // Sets out from wherever the fill stands, so a change from 40 to 60 goes on from 40. The
    // native driver can't animate a width.
    const animation = Animated.timing(fill, {
      toValue: percent,
      duration: 450,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: false,
    });
    animation.start();
    return () => animation.stop();
  }, [animated, fill, percent, reduced]);
  // A width in percent follows the track without measuring it: 37.5 becomes "37.5%".
  return fill.interpolate({ inputRange: [0, 100], outputRange: ['0%', '100%'] });
}

export function XeltoProgressBar({
  value,
  max = 100,
  label,
  valueLabel,
  accent = 'pink',
  color,
  animated = false,
  accessibilityLabel = label,
  size = 'md',
  theme: themeName,
  style,
}: XeltoProgressBarProps) {
  const theme = useXeltoTheme(themeName);
  const percent = percentage(value, max);
  const width = useFill(percent, animated);
  return (
    <View style={[styles.column, style]}>
      {(label || valueLabel) && (
        <View style={styles.labels}>
          <DataText style={[styles.label, { color: theme.textSubtle }]}>{label}</DataText>
          <DataText style={[styles.label, { color: theme.text }]}>{valueLabel}</DataText>
        </View>
      )}
      <View
        accessible
        accessibilityRole="progressbar"
        accessibilityLabel={accessibilityLabel}
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={Math.round(percent)}
        style={[
          { height: size === 'sm' ? 6 : 10 },
          neumorphicShadow(theme, 'insetSm'),
          styles.track,
        ]}
      >
        <Animated.View style={[styles.fill, { width }]}>
          <Gradient
            direction="right"
            colors={color ? [color, color] : accentGradient(accent, theme.name)}
            style={StyleSheet.absoluteFill}
          />
        </Animated.View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { width: '100%', gap: 6 },
  labels: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  label: { fontFamily: xeltoFonts.bold, fontSize: 12 },
  track: { borderRadius: xeltoRadii.pill, overflow: 'hidden' },
  fill: { height: '100%', borderRadius: xeltoRadii.pill, overflow: 'hidden' },
});
