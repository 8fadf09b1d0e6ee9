import { memo, useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import Svg, { Circle, Defs, LinearGradient, Stop } from 'react-native-svg';
import { useDrawingId } from '#/design/kit/drawing';
import { useNativeDriver } from '#/design/motion/nativeDriver';
import { useReducedMotion } from '#/design/motion/reducedMotion';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { HOME_THEME } from '#/design/theme/homeTheme';
import { graphite, xeltoFonts } from '#/design/theme/tokens';
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';

const SIZE = 44;
const STROKE = 3.5;
const RADIUS = 18;
const ROUND = 2 * Math.PI * RADIUS;
/** Less of the ring couldn't be seen. */
const SHORTEST = 0.04;
const palette = HOME_THEME.dark;

/** The colour in which a form is written; that of a balanced one stands on its own. */
function formColor(form: number | null): string {
  if (form === null) return palette.t4;
  if (form < 0) return graphite.negative;
  return form <= 5 ? '#F2D490' : graphite.accent;
}

/** A form as a ring, which a tired athlete's runs round backwards. */
export const AthleteMetricDonut = memo(({ value }: { value: number | null }) => {
  const gradient = useDrawingId();
  const color = formColor(value);
  const share = Math.min(100, Math.abs(value ?? 0)) / 100;
  const length = share && ROUND * Math.max(SHORTEST, share);
  const balanced = value !== null && value >= 0 && value <= 5;
  const [from, to] = balanced ? ['#ffd56a', '#f5b740'] : [color, color];
  const label = t('coachRoster.form');
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={
        value === null
          ? t('native.n91f574012db3', { p0: label })
          : `${label} ${workoutDigits(value)}`
      }
      style={styles.donut}
    >
      <View aria-hidden style={StyleSheet.absoluteFill}>
        <Svg width={SIZE} height={SIZE}>
          <Defs>
            <LinearGradient id={gradient} x1="0" y1="0" x2="1" y2="1">
              <Stop offset={0} stopColor={from} />
              <Stop offset={1} stopColor={to} />
            </LinearGradient>
          </Defs>
          <Circle {...ring} stroke={palette.well} />
          {length > 0 && (
            <Circle
              {...ring}
              stroke={`url(#${gradient})`}
              strokeLinecap="round"
              strokeDasharray={`${length} ${ROUND - length}`}
              strokeDashoffset={value !== null && value < 0 ? length : 0}
              transform={fromNoon}
            />
          )}
        </Svg>
      </View>
      {value !== null && length > 0 && <Comet value={value} color={color} />}
      <View aria-hidden>
        <DataText maxFontSizeMultiplier={1.1} style={[styles.text, { color }]}>
          {value === null ? MISSING : workoutDigits(value)}
        </DataText>
      </View>
    </View>
  );
});

const ring = { cx: SIZE / 2, cy: SIZE / 2, r: RADIUS, strokeWidth: STROKE, fill: 'none' };
const fromNoon = `rotate(-90 ${SIZE / 2} ${SIZE / 2})`;

/** Light that runs round the ring once when its value comes. */
function Comet({ value, color }: { value: number; color: string }) {
  const reduced = useReducedMotion();
  const [progress] = useState(() => new Animated.Value(0));
  useEffect(() => {
    progress.setValue(0);
    if (reduced) return undefined;
    const run = Animated.timing(progress, {
      toValue: 1,
      duration: 780,
      // Neighbouring rows don't move together.
      delay: Math.abs(Math.round(value * 13)) % 180,
      easing: Easing.out(Easing.cubic),
      isInteraction: false,
      useNativeDriver,
    });
    run.start();
    return () => run.stop();
  }, [value, reduced, progress]);
  const opacity = progress.interpolate({
    inputRange: [0, 0.18, 0.72, 1],
    outputRange: [0, 0.9, 0.38, 0],
  });
  const rotate = progress.interpolate({
    inputRange: [0, 1],
    outputRange: ['0deg', value < 0 ? '-330deg' : '330deg'],
  });
  const tail = 0.12 * ROUND;
  return (
    <Animated.View aria-hidden style={[styles.comet, { opacity, transform: [{ rotate }] }]}>
      <Svg width={SIZE} height={SIZE}>
        <Circle
          {...ring}
          strokeWidth={STROKE + 0.8}
          stroke={mixHexColors('#FFFFFF', color, 0.42)}
          strokeLinecap="round"
          strokeDasharray={`${tail} ${ROUND - tail}`}
          transform={fromNoon}
        />
      </Svg>
    </Animated.View>
  );
}

/** A colour between two that are written as # and six digits. */
export function mixHexColors(one: string, other: string, share: number): string {
  const channels = [1, 3, 5].map((at) => {
    const [a, b] = [one, other].map((color) => Number.parseInt(color.slice(at, at + 2), 16));
    const mixed = Math.round((a ?? 0) + ((b ?? 0) - (a ?? 0)) * share);
    return mixed.toString(16).padStart(2, '0');
  });
  return `#${channels.join('')}`;
}

const styles = StyleSheet.create({
  donut: { width: SIZE, height: SIZE, alignItems: 'center', justifyContent: 'center' },
  comet: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  text: { fontFamily: xeltoFonts.numberBold, fontSize: 14, lineHeight: 18, textAlign: 'center' },
});
