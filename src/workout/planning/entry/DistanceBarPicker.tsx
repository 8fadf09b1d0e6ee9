/*
 * Lets a distance or a load be set by dragging along a bar or by typing a number. The value is
 * turned into a position on the chosen scale, the scrubber works in those positions, and its
 * reports are turned back into values before the caller hears them. Typed numbers skip the
 * positions and are only held within limits. The caller owns the value, so the bar and the readout
 * follow whatever it passes back. The bar itself is drawn from the scrubber's animated position
 * and from a width that is known only after layout.
 */
import { useState } from 'react';
import { Animated, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { DataText } from '#/design/text/DataText';
import type { IconName } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { formatMeasure } from '#/locale/formatMeasure';
import { t } from '#/locale/translate';
import { clamp } from '#/platform/clamp';
import { MeasureReadout } from './MeasureReadout';
import { type MeasureScale, measureScales, middleMarks } from './measures';
import { FIRST_WIDTH, MeasureHeading, ScrubArea, SideFades } from './ScrubArea';
import { useMeasureScrubber } from './useMeasureScrubber';

interface DistanceBarPickerProps {
  value: number;
  /**
   * Hears of dragged values and of numbers while they are being typed.
   */
  onValueChange: (value: number) => void;
  /**
   * Hears of the value once a drag is committed or the typed field is left.
   */
  onValueCommit?: (value: number) => void;
  minimumValue?: number;
  maximumValue?: number;
  /** The highest value that can be typed, where the bar grows with its value. */
  highestTyped?: number;
  /**
   * Picks the conversion between value and position and the marks under the bar; the drag hint is
   * given for distances only.
   */
  scale?: MeasureScale;
  unit?: string;
  /** Fraction digits shown. */
  precision?: number;
  iconName?: IconName;
  label?: string;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  compact?: boolean;
  /** For a surface with a look of its own. */
  transparent?: boolean;
}

/** A distance or a load on a bar. A drag goes in steps; what is typed stays as it is. */
export function DistanceBarPicker({
  value,
  onValueChange,
  onValueCommit,
  minimumValue = 0,
  maximumValue = 200,
  highestTyped,
  scale = 'distance',
  unit = t('measurePicker.km'),
  precision = 1,
  iconName = 'mci/map-marker-distance',
  label = t('measurePicker.distance'),
  disabled = false,
  style,
  compact = false,
  transparent = false,
}: DistanceBarPickerProps) {
  const theme = useXeltoTheme();
  const [width, setWidth] = useState(FIRST_WIDTH);
  const { toPosition, toValue } = measureScales[scale];
  // A negative minimum is raised to 0, and the maximum is kept at least 0.1 above the minimum,
  // because the span between the two ends is used as a divisor below.
  const min = Math.max(0, minimumValue);
  const max = Math.max(min + 0.1, maximumValue);
  // NaN and the infinities land on the minimum; a finite value outside the range is drawn at the
  // nearer end, while the caller's own value stays as it is.
  const shown = Number.isFinite(value) ? clamp(value, min, max) : min;
  const [first, last] = [toPosition(min), toPosition(max)];
  // The drawn width without the inset on both sides: 324 gives 300. The floor of 1 keeps the
  // division below finite while the area is very narrow.
  const track = Math.max(1, width - 2 * INSET);
  // Limits and step are in positions, not in kilometers or load. With positions from 0 to 100 on a
  // track of 300, a pixel of drag moves a third of a position.
  const scrubber = useMeasureScrubber({
    value: toPosition(shown),
    min: first,
    max: last,
    step: 1,
    unitsPerPixel: (last - first) / track,
    disabled,
    onValueChange: (position) => onValueChange(toValue(position)),
    onValueCommit: (position) => onValueCommit?.(toValue(position)),
  });
  // With a maximum of 200 and highestTyped at 1000, a typed 350 stays 350 and 1200 becomes 1000;
  // without highestTyped both become 200. The check is against the caller's value, not the clamped
  // one, so a number that was already reported isn't sent twice. The result is returned because
  // the commit has to pass on the limited number.
  const type = (typed: number): number => {
    const entered = clamp(typed, min, highestTyped ?? max);
    if (entered !== value) onValueChange(entered);
    return entered;
  };
  const mark = (marked: number) => (
    <DataText style={[styles.mark, { color: theme.textSubtle }]}>
      {formatMeasure(marked, precision)}
    </DataText>
  );
  // The middle marks are placed by their share of the positions, not of the values, since the
  // scale needn't be even.
  return (
    <View style={[styles.picker, disabled && styles.disabled, style]}>
      <MeasureHeading icon={iconName} label={label} />
      <MeasureReadout
        value={shown}
        unit={unit}
        label={label}
        precision={precision}
        compact={compact}
        disabled={disabled}
        onChange={type}
        onCommit={(typed) => onValueCommit?.(type(typed))}
      />
      <ScrubArea
        scrubber={scrubber}
        label={label}
        disabled={disabled}
        min={min}
        max={max}
        hint={scale === 'distance' ? t('measurePicker.dragDistance') : undefined}
        now={shown}
        text={`${formatMeasure(shown, precision)} ${unit}`}
        height={HEIGHT}
        onWidth={setWidth}
      >
        {!transparent && (
          <View style={[StyleSheet.absoluteFill, { backgroundColor: theme.surfaceSunken }]} />
        )}
        <Track raw={scrubber.raw} first={first} last={last} track={track} />
        {!transparent && <SideFades colour={theme.surface} part={0.08} />}
      </ScrubArea>
      <View style={styles.marks}>
        {mark(min)}
        {middleMarks(scale, min, max).map((marked) => (
          <View
            key={marked}
            style={[
              styles.middle,
              { left: `${((toPosition(marked) - first) / (last - first)) * 100}%` },
            ]}
          >
            {mark(marked)}
          </View>
        ))}
        {mark(max)}
      </View>
    </View>
  );
}

/**
 * Used both for the track's style and for its computed width, which have to agree. It must stand
 * above the styles, which read it as soon as the module loads.
 */
const INSET = 12;
/**
 * Below the bars' top of 14 this leaves 42, enough for the tall bars of 28; the marker takes the
 * strip above them, from 4 to 12.
 */
const HEIGHT = 56;

interface TrackProps {
  /**
   * Counts in positions, as first and last do.
   */
  raw: Animated.Value;
  first: number;
  last: number;
  /** Its width. */
  track: number;
}

function Track({ raw, first, last, track }: TrackProps) {
  const theme = useXeltoTheme();
  // Maps the position to a shift in pixels; clamping keeps the marker and the window on the track
  // if the raw position runs past an end.
  const along = (from: number, to: number) =>
    raw.interpolate({ inputRange: [first, last], outputRange: [from, to], extrapolate: 'clamp' });
  // About one bar for every 10 pixels: 300 gives 30, while 100 still gives 15 and 600 stops at 41.
  const count = clamp(Math.floor(track / 10), 15, 41);
  // Halfway along a track of 300 the window is shifted by -150 and its content by +150. The bright
  // bars thus stay in place, and the window ends at 150, where the marker is.
  return (
    <View style={styles.track}>
      <Bars count={count} colour={theme.textDisabled} />
      {/* A window slides over bright bars that stand still: phones animate that without the script. */}
      <Animated.View style={[styles.window, { transform: [{ translateX: along(-track, 0) }] }]}>
        <Animated.View
          style={[StyleSheet.absoluteFill, { transform: [{ translateX: along(track, 0) }] }]}
        >
          <Bars count={count} colour={theme.accentText} />
        </Animated.View>
      </Animated.View>
      <Animated.View
        style={[
          styles.marker,
          { backgroundColor: theme.accentText, transform: [{ translateX: along(0, track) }] },
        ]}
      />
    </View>
  );
}

/**
 * Both layers need the same count, or the bright bars wouldn't lie exactly over the dim ones.
 * Every fifth bar is tall, beginning with the first.
 */
function Bars({ count, colour }: { count: number; colour: string }) {
  return (
    <View style={styles.bars}>
      {Array.from({ length: count }, (_, at) => (
        <View
          // biome-ignore lint/suspicious/noArrayIndexKey: the bars are all alike
          key={at}
          style={[styles.bar, at % 5 === 0 && styles.tall, { backgroundColor: colour }]}
        />
      ))}
    </View>
  );
}

/**
 * The window's hidden overflow is what cuts off the bright bars beyond the marker. The marker is 8
 * wide and starts at -4, so its centre marks the position.
 */
const styles = StyleSheet.create({
  picker: { gap: 4 },
  disabled: { opacity: 0.45 },
  track: { position: 'absolute', top: 0, bottom: 0, left: INSET, right: INSET },
  window: { ...StyleSheet.absoluteFill, overflow: 'hidden' },
  bars: {
    ...StyleSheet.absoluteFill,
    top: 14,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  bar: { width: 3, height: 16, borderRadius: 2 },
  tall: { height: 28 },
  marker: { position: 'absolute', top: 4, left: -4, width: 8, height: 8, borderRadius: 4 },
  marks: { flexDirection: 'row', justifyContent: 'space-between' },
  middle: { position: 'absolute', marginLeft: -12 },
  mark: { fontSize: 11, lineHeight: 16 },
});
