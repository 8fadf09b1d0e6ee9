/*
 * Draws grouped vertical bars from plain views, with optional value zones at the left and names
 * below. Every height goes through one function, so bars, guide lines and zone labels share a
 * scale. A press can belong to a whole group or to a single bar, and bars without a handler let it
 * through to the group behind them. Selection is the caller's: the chart shows the index it is
 * given and reports presses. `XeltoGroupedBarChart` only converts its data and hands it to
 * `XeltoBarChart`.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Gradient } from '#/platform/Gradient';
import { PressTarget } from '../motion/PressTarget';
import { DataText } from '../text/DataText';
import { useXeltoTheme } from '../theme/provider';
import { type ThemeName, xeltoFonts } from '../theme/tokens';
import { fraction, isFiniteNumber, rangeOf } from './plot';

interface BarSpec {
  /** Anything but a finite number counts as 0. */
  value: number;
  /** From the top of the bar to its bottom. */
  gradient?: readonly [string, string];
  /**
   * Takes the press away from the group where this bar stands. Without it the bar doesn't react to
   * touch at all.
   */
  onPress?: () => void;
}

interface BarGroup {
  label: string;
  bars: readonly BarSpec[];
}

interface BarZone {
  /**
   * Also the React key of the zone's label, so two zones can't begin at the same value.
   */
  min: number;
  /**
   * Used for centring the zone's label, and for a guide line in the last zone only. Zones of 0 to
   * 60 and 60 to 100 give lines at 0, 60 and 100; the shared 60 is drawn once.
   */
  max: number;
  label: string;
}

interface XeltoBarChartProps {
  /** From left to right. */
  groups: readonly BarGroup[];
  /** The lowest one first. */
  zones?: readonly BarZone[];
  /** The value at the top; bars above it rise past the plot. */
  maxValue?: number;
  chartHeight?: number;
  /** Of the zones' labels; without a width there are none. */
  yAxisWidth?: number;
  /**
   * Added below `chartHeight`, not taken from it: the defaults make 280 + 24 = 304 in all.
   */
  labelHeight?: number;
  groupGap?: number;
  barGap?: number;
  /** Above the guide lines and under the bars. */
  overlay?: ReactNode;
  /** Shown in full while the others fade. */
  selectedGroupIndex?: number;
  /**
   * Gets the group's position in `groups`, the same number that `selectedGroupIndex` expects.
   */
  onGroupPress?: (at: number) => void;
  theme?: ThemeName;
  style?: StyleProp<ViewStyle>;
}

const PURPLE = ['#8600dc', '#5b0793'] as const;

/** Where lines cross the plot: its bottom, the foot of every zone and the top of the last one. */
const guideValues = (zones: readonly BarZone[], maxValue: number): number[] => [
  ...new Set([0, ...zones.map(({ min }) => min), zones.at(-1)?.max ?? maxValue]),
];

/**
 * Whole numbers stay as they are and others are rounded to one decimal, without a trailing zero:
 * 12.34 becomes "12.3" and 2.96 becomes "3".
 */
const barLabel = (value: number): string =>
  Number.isInteger(value) ? String(value) : String(Math.round(value * 10) / 10);

export function XeltoBarChart({
  groups,
  zones = [],
  maxValue = 100,
  chartHeight = 280,
  yAxisWidth = 0,
  labelHeight = 24,
  groupGap = 8,
  barGap = 2,
  overlay,
  selectedGroupIndex,
  onGroupPress,
  theme: themeName,
  style,
}: XeltoBarChartProps) {
  const theme = useXeltoTheme(themeName);
  // The one way from a value to a height; with the defaults, 50 of 100 comes to 140. Whatever is
  // placed by value has to use it, or it would no longer line up with the bars.
  const heightOf = (value: unknown) => fraction(value, maxValue) * chartHeight;
  const guide = theme.name === 'dark' ? 'rgba(255,255,255,0.12)' : 'rgba(163,177,198,0.40)';
  const subtle = { color: theme.textSubtle };
  // The position is kept as the group's identity, because labels may repeat. The bars and the
  // names below are both built from this list and take equal shares of the width, so each name is
  // centred under its group.
  const items = groups.map((group, at) => ({ ...group, at }));
  return (
    <View style={[styles.chart, { height: chartHeight + labelHeight }, style]}>
      {yAxisWidth > 0 && (
        <View style={{ width: yAxisWidth, height: chartHeight }}>
          {zones.map(({ min, max, label }) => (
            <DataText
              key={min}
              numberOfLines={1}
              adjustsFontSizeToFit
              minimumFontScale={0.6}
              style={[
                styles.zone,
                subtle,
                {
                  bottom: heightOf((min + max) / 2) - 6,
                  width: yAxisWidth - 4,
                },
              ]}
            >
              {label}
            </DataText>
          ))}
        </View>
      )}
      <View style={styles.grows}>
        <View style={{ height: chartHeight }}>
          {guideValues(zones, maxValue).map((value) => (
            <View
              key={value}
              style={[styles.guide, { bottom: heightOf(value), borderColor: guide }]}
            />
          ))}
          {overlay}
          <View style={[StyleSheet.absoluteFill, styles.row]}>
            {items.map(({ at, label, bars }) => (
              <Group
                key={at}
                name={label}
                gap={groupGap}
                onPress={onGroupPress && (() => onGroupPress(at))}
              >
                {bars
                  .map((bar, place) => ({ ...bar, place }))
                  .map(({ place, ...bar }) => (
                    <Bar
                      {...bar}
                      key={place}
                      name={label}
                      height={heightOf(bar.value)}
                      gap={barGap}
                      selected={selectedGroupIndex === at}
                      faded={selectedGroupIndex !== undefined && selectedGroupIndex !== at}
                    />
                  ))}
              </Group>
            ))}
          </View>
        </View>
        <View style={[styles.row, { height: labelHeight }]}>
          {items.map(({ at, label }) => (
            <DataText
              key={at}
              numberOfLines={1}
              adjustsFontSizeToFit
              minimumFontScale={0.7}
              style={[styles.label, subtle, { lineHeight: labelHeight }]}
            >
              {label}
            </DataText>
          ))}
        </View>
      </View>
    </View>
  );
}

interface GroupProps {
  name: string;
  /**
   * Half of it goes to each side, so neighbours stand one whole gap apart.
   */
  gap: number;
  /**
   * When missing, no press target is laid behind the bars.
   */
  onPress?: () => void;
  children: ReactNode;
}

/** The group is pressed beside and through its bars, except where a bar takes presses itself. */
const Group = ({ name, gap, onPress, children }: GroupProps) => (
  <View style={[styles.row, styles.group, { marginHorizontal: gap / 2 }]}>
    {onPress && (
      <PressTarget accessibilityLabel={name} onPress={onPress} style={StyleSheet.absoluteFill} />
    )}
    {children}
  </View>
);

interface BarProps extends BarSpec {
  name: string;
  height: number;
  gap: number;
  selected: boolean;
  /**
   * True only while some group is selected and it isn't this bar's; with no selection all bars are
   * shown in full.
   */
  faded: boolean;
}

function Bar({ name, value, gradient = PURPLE, onPress, height, gap, selected, faded }: BarProps) {
  // At least 1 high, so that a value of 0 still leaves a visible line at the foot.
  const size: ViewStyle = {
    height: Math.max(1, height),
    marginHorizontal: gap / 2,
    opacity: faded ? 0.3 : 1,
  };
  // A value that isn't finite is written as "0". The text serves both as the number on the bar and
  // in the spoken label of a bar that can be pressed.
  const written = isFiniteNumber(value) ? barLabel(value) : '0';
  // The number appears in bars of the selected group only, and only from a height of 16, as a
  // lower bar has no room for it.
  const face = (
    <Gradient direction="down" colors={gradient} style={styles.face}>
      {selected && height >= 16 && (
        <DataText
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.6}
          style={styles.value}
        >
          {written}
        </DataText>
      )}
    </Gradient>
  );
  // `untouchable` turns pointer events off, so a tap on the bar reaches the group's press target,
  // which lies behind it. Without that style the bars would block the group's press.
  if (!onPress) return <View style={[styles.bar, styles.untouchable, size]}>{face}</View>;
  return (
    <PressTarget
      accessibilityLabel={`${name} ${written}`}
      onPress={onPress}
      style={({ pressed }) => [styles.bar, size, pressed && styles.pressed]}
    >
      {face}
    </PressTarget>
  );
}

interface ColouredBar {
  value: number;
  color: string;
  /**
   * Falls back to `color`, which makes the gradient a single flat colour.
   */
  color2?: string;
  onPress?: () => void;
}

export interface XeltoGroupedBarChartProps extends Omit<XeltoBarChartProps, 'groups'> {
  data: readonly { label: string; bars: readonly ColouredBar[] }[];
}

/** Without a greatest value of its own it takes the data's. */
export function XeltoGroupedBarChart({ data, maxValue, ...chart }: XeltoGroupedBarChartProps) {
  // Collected over all groups, because they share one scale. The fallback of 0 to 1 goes along for
  // data without values.
  const values = data.flatMap(({ bars }) => bars.map(({ value }) => value));
  return (
    <XeltoBarChart
      {...chart}
      maxValue={maxValue ?? rangeOf(values, [0, 1])[1]}
      groups={data.map(({ label, bars }) => ({
        label,
        bars: bars.map(({ color, color2 = color, ...bar }) => ({
          ...bar,
          gradient: [color, color2],
        })),
      }))}
    />
  );
}

/**
 * `row` stands its children on the bottom edge, which is what makes the bars grow upwards. `group`
 * stretches against that to the full height, so its press target also covers the space above low
 * bars. `minWidth: 0` lets groups and bars get narrower when there are many.
 */
const styles = StyleSheet.create({
  chart: { flexDirection: 'row' },
  row: { flexDirection: 'row', alignItems: 'flex-end' },
  grows: { flex: 1, minWidth: 0 },
  group: { flex: 1, minWidth: 0, alignSelf: 'stretch' },
  zone: { position: 'absolute', right: 2, fontSize: 9, letterSpacing: -0.2 },
  guide: { position: 'absolute', left: 0, right: 0, borderTopWidth: 1, borderStyle: 'dashed' },
  bar: { flex: 1, minWidth: 0, minHeight: 0 },
  untouchable: { pointerEvents: 'none' },
  pressed: { opacity: 0.75 },
  face: {
    alignSelf: 'stretch',
    flex: 1,
    borderTopLeftRadius: 3,
    borderTopRightRadius: 3,
    overflow: 'hidden',
  },
  value: {
    marginTop: 3,
    marginHorizontal: 1,
    textAlign: 'center',
    fontFamily: xeltoFonts.bold,
    fontSize: 9,
    color: '#FFFFFF',
    textShadowColor: 'rgba(0,0,0,0.45)',
    textShadowOffset: { width: 0, height: 1 },
    textShadowRadius: 2,
  },
  label: {
    flex: 1,
    textAlign: 'center',
    fontFamily: xeltoFonts.bold,
    fontSize: 10,
    letterSpacing: -0.2,
  },
});
