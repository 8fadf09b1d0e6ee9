/*
 * Lets minutes be set by turning a dial under a fixed pointer, with the number below it. The
 * scrubber turns the drag into whole-minute steps and supplies the animated value that rotates the
 * dial. Without onEdit the number is typed in place and goes to the scrubber's commit; with it, a
 * press opens the caller's editor and the number shows seconds too. The caller owns the value in
 * both cases.
 */
import { useState } from 'react';
import { Animated, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { formatMeasure } from '#/locale/formatMeasure';
import { t } from '#/locale/translate';
import { Drawing } from '#/platform/Drawing';
import { Gradient } from '#/platform/Gradient';
import { SecToHMS } from '#/workout-model/clock';
import { MeasureReadout } from './MeasureReadout';
import { FIRST_WIDTH, MeasureHeading, ScrubArea, SideFades } from './ScrubArea';
import { useMeasureScrubber } from './useMeasureScrubber';

interface MinuteDialPickerProps {
  /** Minutes, with seconds as fractions. */
  value: number;
  onValueChange: (minutes: number) => void;
  /**
   * Given to the scrubber, which also takes the numbers typed into the readout through its commit.
   */
  onValueCommit?: (minutes: number) => void;
  minimumValue?: number;
  maximumValue?: number;
  disabled?: boolean;
  label?: string;
  style?: StyleProp<ViewStyle>;
  compact?: boolean;
  /** For a surface with a look of its own. */
  transparent?: boolean;
  /** Opens a choice to the second, which the number then shows. */
  onEdit?: () => void;
}

/** Minutes on a dial that turns with the finger. */
export function MinuteDialPicker({
  value,
  onValueChange,
  onValueCommit,
  minimumValue = 1,
  maximumValue = 360,
  disabled = false,
  label = t('measurePicker.time'),
  style,
  compact = false,
  transparent = false,
  onEdit,
}: MinuteDialPickerProps) {
  const theme = useXeltoTheme();
  const [width, setWidth] = useState(FIRST_WIDTH);
  const min = Math.max(0, minimumValue);
  // At least one whole step above the minimum, so the dial has somewhere to turn.
  const max = Math.max(min + 1, maximumValue);
  // Eight pixels of drag make a minute, so 80 pixels make ten.
  const scrubber = useMeasureScrubber({
    value,
    min,
    max,
    disabled,
    onValueChange,
    onValueCommit,
    step: 1,
    unitsPerPixel: 1 / POINTS_A_MINUTE,
  });
  const { selected, raw, commit } = scrubber;
  const unit = t('measurePicker.minute');
  // Beside the seconds a rounded minute would look wrong.
  const minutes = onEdit ? Math.floor(value) : selected;
  // 59.75 minutes become 3585 seconds. The fallback to 0 catches NaN, and a negative value is
  // raised to 0. Without onEdit nothing is spread, and the readout keeps its unit and its own
  // typing.
  const exact = onEdit && {
    onEdit,
    unit: '',
    formattedValue: SecToHMS(Math.max(0, Math.round(value * 60) || 0)),
  };
  // The exact props are spread last on the readout because they replace its unit. In the caption,
  // 90 minutes become 1 hour and 30 minutes; anything below 60 shows the step instead.
  return (
    <View style={[styles.picker, disabled && styles.disabled, style]}>
      <MeasureHeading icon="mci/timer-outline" label={label} />
      <ScrubArea
        scrubber={scrubber}
        label={label}
        disabled={disabled}
        min={min}
        max={max}
        hint={t('measurePicker.dragTime')}
        now={selected}
        text={`${formatMeasure(selected)} ${unit}`}
        height={compact ? 100 : 140}
        onWidth={setWidth}
      >
        {!transparent && (
          <Gradient
            direction="down"
            colors={[theme.surface, theme.accentSoft]}
            style={StyleSheet.absoluteFill}
          />
        )}
        <Dial raw={raw} width={width} filled={!transparent} />
        <View
          style={[styles.pointer, { left: width / 2 - 1.5, backgroundColor: theme.accentText }]}
        >
          <View style={[styles.dot, { backgroundColor: theme.accentText }]} />
        </View>
        {!transparent && <SideFades colour={theme.surface} part={0.2} />}
      </ScrubArea>
      <MeasureReadout
        value={selected}
        unit={unit}
        label={label}
        compact={compact}
        disabled={disabled}
        onCommit={commit}
        {...exact}
      />
      <DataText kind="smallTight" tone="subtle" style={styles.caption}>
        {minutes >= 60
          ? t('measurePicker.hoursMinutes', {
              hours: formatMeasure(Math.floor(minutes / 60)),
              minutes: formatMeasure(minutes % 60),
            })
          : t('measurePicker.minuteStep')}
      </DataText>
    </View>
  );
}

/**
 * At the smallest radius, 180, the outer ends of the marks lie 165 from the centre and move about
 * 8.6 pixels a minute, close to the finger's 8.
 */
const POINTS_A_MINUTE = 8;
const DEGREES_A_MINUTE = 3;
/**
 * 120 marks, one a minute, so a full turn is two hours. The degrees must divide 360 evenly, and
 * the count must be a multiple of five, or the pattern would break where the circle closes.
 */
const MARKS = 360 / DEGREES_A_MINUTE;
/** Between the rim of the dial and its marks. */
const RIM = 15;

/** Every mark whose number leaves one of these rests when divided by five. */
function marksPath(radius: number, length: number, isMark: (at: number) => boolean): string {
  const path: string[] = [];
  for (let at = 0; at < MARKS; at += 1) {
    if (!isMark(at)) continue;
    // Mark 0 is at the top and the numbers run clockwise, hence sine for x and minus cosine for y.
    // With a radius of 180 and a length of 20, mark 30 is at 90 degrees and runs from 345,180
    // inward to 325,180.
    const angle = (at * DEGREES_A_MINUTE * Math.PI) / 180;
    const point = (distance: number) =>
      `${(radius + distance * Math.sin(angle)).toFixed(2)} ${(radius - distance * Math.cos(angle)).toFixed(2)}`;
    path.push(`M${point(radius - RIM)}L${point(radius - RIM - length)}`);
  }
  return path.join('');
}

/**
 * Every fifth mark, including the one at the top; the short marks are drawn from its opposite, so
 * no mark is drawn twice.
 */
const isLong = (at: number): boolean => at % 5 === 0;

interface DialProps {
  raw: Animated.Value;
  width: number;
  filled: boolean;
}

function Dial({ raw, width, filled }: DialProps) {
  const theme = useXeltoTheme();
  // Grows with the area, 280 for a width of 400, but never falls below 180.
  const radius = Math.max(180, 0.7 * width);
  // Interpolation goes on past the last input, so 150 minutes turn the dial by 450 degrees. Five
  // minutes are 15 degrees, which brings a long mark under the pointer again.
  const rotate = raw.interpolate({ inputRange: [0, MARKS], outputRange: ['0deg', '360deg'] });
  // Path coordinates run from 0 to twice the radius, and both figures match that span.
  const drawing = { size: 2 * radius, units: 2 * radius };
  // The left offset puts the centre of rotation under the pointer, whatever the width.
  return (
    <Animated.View
      style={[
        styles.dial,
        { left: width / 2 - radius, width: 2 * radius, height: 2 * radius, borderRadius: radius },
        filled && { backgroundColor: theme.surfaceSunken },
        { transform: [{ rotate }] },
      ]}
    >
      <View style={StyleSheet.absoluteFill}>
        <Drawing
          {...drawing}
          paths={[marksPath(radius, 10, (at) => !isLong(at))]}
          stroke={theme.textSubtle}
          strokeWidth={1.5}
        />
      </View>
      <Drawing
        {...drawing}
        paths={[marksPath(radius, 20, isLong)]}
        stroke={theme.text}
        strokeWidth={3}
      />
    </Animated.View>
  );
}

/**
 * The pointer is 3 wide, hence the 1.5 taken off its left; the dot of 8 at -2.5 shares its centre
 * line. The pointer ends at 48 and the marks begin at 28 + 15 = 43, so the two overlap slightly.
 */
const styles = StyleSheet.create({
  picker: { gap: 4 },
  disabled: { opacity: 0.45 },
  dial: { position: 'absolute', top: 28 },
  pointer: { position: 'absolute', top: 8, width: 3, height: 40, borderRadius: 2 },
  dot: { position: 'absolute', bottom: -4, left: -2.5, width: 8, height: 8, borderRadius: 4 },
  caption: { textAlign: 'center' },
});
