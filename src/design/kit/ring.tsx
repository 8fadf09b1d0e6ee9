/*
 * Draws a value as a ring: a full track, an arc over it for the share reached, and the figure with
 * an optional label in the middle. The value is first reduced to a share between 0 and 1, and both
 * the arc and the default text follow from that share. A second component wraps the first with
 * smaller defaults and no percent sign.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Svg, { Circle, Defs, LinearGradient, Stop } from 'react-native-svg';
import { DataText } from '../text/DataText';
import { type AccentTone, accentGradient } from '../theme/accents';
import { useXeltoTheme } from '../theme/provider';
import { neumorphicShadow } from '../theme/shadow';
import { type ThemeName, xeltoFonts, xeltoRadii } from '../theme/tokens';
import { useDrawingId } from './drawing';
import { clampedFraction, spread } from './plot';

interface XeltoRadialMetricProps {
  value: number;
  max?: number;
  label?: string;
  /** In place of the percentage. */
  display?: string | number;
  suffix?: string;
  accent?: AccentTone;
  /**
   * Takes the place of the accent's own colours, so accent has no effect when this is given.
   */
  gradient?: readonly string[];
  size?: number;
  strokeWidth?: number;
  /** Sunken into the page. */
  sunken?: boolean;
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
}

/** A share of a whole as an arc that starts at twelve o'clock. */
export function XeltoRadialMetric({
  value,
  max = 100,
  label,
  suffix = '%',
  accent = 'pink',
  gradient = accentGradient(accent),
  size = 160,
  strokeWidth = 14,
  sunken = true,
  theme: themeName,
  style,
  ...own
}: XeltoRadialMetricProps) {
  const theme = useXeltoTheme(themeName);
  const id = useDrawingId();
  // Missing or senseless values count as 0, and too large ones as 1. At 0 the arc is left out, so
  // no round cap remains as a dot.
  const share = clampedFraction(value, max);
  // A stroke spreads to both sides of its line, so half its width is taken off to keep it inside
  // the drawing: 160 with a stroke of 14 gives 73.
  const radius = (size - strokeWidth) / 2;
  // The dash is as long as the whole circle and is pushed back by the part not reached. With a
  // radius of 73 that is about 459, so a quarter shifts it by 344 and leaves 115 visible.
  const length = 2 * Math.PI * radius;
  // Only display is left in own, under that name because the result is called display here. An
  // empty text or 0 is kept; just null and undefined give way to the percentage, so 30 of 40 reads
  // 75%.
  const display = own.display ?? `${Math.round(share * 100)}${suffix}`;
  const circle = { cx: size / 2, cy: size / 2, r: radius, fill: 'none', strokeWidth };
  const track = theme.name === 'dark' ? 'rgba(255,255,255,0.06)' : 'rgba(163,177,198,0.22)';
  return (
    <View
      style={[
        styles.ring,
        { width: size, height: size },
        sunken && neumorphicShadow(theme, 'inset'),
        style,
      ]}
    >
      <Svg width={size} height={size} style={styles.drawing}>
        <Defs>
          <LinearGradient id={id} x1="0" y1="0" x2="1" y2="1">
            {gradient.map((color, at) => {
              // Three colours get 0, 0.5 and 1. The offsets differ even where a colour repeats,
              // which makes them fit as keys.
              const offset = spread(at, gradient.length, 0, 1);
              return <Stop key={offset} offset={offset} stopColor={color} />;
            })}
          </LinearGradient>
        </Defs>
        <Circle {...circle} stroke={track} />
        {share > 0 && (
          <Circle
            {...circle}
            stroke={`url(#${id})`}
            strokeLinecap="round"
            strokeDasharray={`${length} ${length}`}
            strokeDashoffset={length * (1 - share)}
            transform={`rotate(-90 ${size / 2} ${size / 2})`}
          />
        )}
      </Svg>
      <DataText style={[styles.value, { fontSize: size * 0.2, color: theme.text }]}>
        {display}
      </DataText>
      {label && <DataText style={[styles.label, { color: theme.textSubtle }]}>{label}</DataText>}
    </View>
  );
}

/**
 * The wrapper sets the suffix itself, and without display the middle shows the rounded share of
 * max: 30 of 40 reads 75, not 30.
 */
type XeltoProgressRingProps = Omit<
  XeltoRadialMetricProps,
  'display' | 'suffix' | 'gradient' | 'sunken'
>;

/** The same at the size of an icon, with the bare number in its middle and the label below. */
export const XeltoProgressRing = ({
  size = 88,
  strokeWidth = 8,
  ...ring
}: XeltoProgressRingProps) => (
  <XeltoRadialMetric {...ring} size={size} strokeWidth={strokeWidth} suffix="" />
);

/**
 * The drawing is taken out of the flow, so figure and label are centred together on top of it.
 */
const styles = StyleSheet.create({
  ring: { alignItems: 'center', justifyContent: 'center', borderRadius: xeltoRadii.pill },
  drawing: { position: 'absolute', top: 0, left: 0 },
  value: { fontFamily: xeltoFonts.bold, letterSpacing: -1 },
  label: {
    marginTop: 4,
    fontFamily: xeltoFonts.bold,
    fontSize: 10,
    letterSpacing: 1.6,
    textTransform: 'uppercase',
  },
});
