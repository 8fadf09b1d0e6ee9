/*
 * Shows the value of each curve at the selected length side by side, with the difference below
 * where there is one. Values arrive as finished text and are joined with the unit here. A press on
 * a value reports its series through `onOpen`, and the parent knows which length is meant.
 */
import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import type { CurveReading } from './CurvePlot';
import type { CurveDifference } from './curveTexts';

interface CurveValuesProps {
  readings: readonly CurveReading[];
  unit: string;
  /**
   * Left out where one of the two values is missing; the line below the values then goes too.
   */
  difference?: CurveDifference;
  /** Says what the difference is, in a box of its own. */
  titled: boolean;
  onOpen?: (series: CurveReading['series']) => void;
}

const LEADS_ON = '↗';

/** The values at the selected length; one that has a workout leads to it. */
export function CurveValues({ readings, unit, difference, titled, onOpen }: CurveValuesProps) {
  // The values share the row evenly, so a single one takes its whole width.
  return (
    <View style={styles.values}>
      <Row style={styles.row}>
        {readings.map((reading) => (
          <ValueButton key={reading.series} reading={reading} unit={unit} onOpen={onOpen} />
        ))}
      </Row>
      {difference && <Difference difference={difference} unit={unit} titled={titled} />}
    </View>
  );
}

interface ValueButtonProps extends Pick<CurveValuesProps, 'unit' | 'onOpen'> {
  reading: CurveReading;
}

function ValueButton({ reading, unit, onOpen }: ValueButtonProps) {
  const theme = useXeltoTheme();
  const { textAlign } = useAppLayout();
  const { series, legend, color, text, workoutId } = reading;
  // A value without a workout is dimmed and can't be pressed. One with a workout also needs
  // `onOpen` before it reacts.
  const opens = workoutId !== undefined;
  // Shown and spoken alike; the label for screen readers puts the curve's name before it, as in
  // "name · 400 W".
  const figure = `${text} ${unit}`;
  const muted = { color: theme.textMuted };
  return (
    <PressTarget
      testID={`dashboard-curve-${series}-record`}
      accessibilityLabel={`${legend} · ${figure}`}
      disabled={!opens || !onOpen}
      onPress={() => onOpen?.(series)}
      style={[styles.value, { opacity: opens ? 1 : 0.5 }]}
    >
      <Row style={styles.name}>
        <ChartText numberOfLines={2} style={[styles.legend, muted]}>
          {legend}
        </ChartText>
        {opens && <ChartText style={[styles.legend, muted]}>{LEADS_ON}</ChartText>}
      </Row>
      <ChartText style={[styles.figure, { color, textAlign }]}>{figure}</ChartText>
    </PressTarget>
  );
}

interface DifferenceProps extends Pick<CurveValuesProps, 'unit' | 'titled'> {
  difference: CurveDifference;
}

function Difference({ difference, unit, titled }: DifferenceProps) {
  const theme = useXeltoTheme();
  const { amount, text, percent } = difference;
  // Goes by the sign alone: above 0 counts as better, below 0 as worse, and exactly 0 keeps the
  // plain text colour. Whoever makes the difference has to set the sign accordingly.
  const color = amount > 0 ? theme.successText : amount < 0 ? theme.errorText : theme.text;
  // Seen only with `titled`, where it fills the box.
  const tint = theme.name === 'dark' ? 'rgba(155,201,255,.09)' : 'rgba(53,103,165,.07)';
  return (
    <View
      testID="workout-curve-difference"
      style={[styles.difference, titled && [styles.box, { backgroundColor: tint }]]}
    >
      {titled && (
        <ChartText style={[styles.legend, { color: theme.textMuted }]}>
          {t('workoutCurve.difference')}
        </ChartText>
      )}
      <ChartText style={[styles.amount, { color }]}>
        {[`${text} ${unit}`, percent].filter(Boolean).join(' · ')}
      </ChartText>
    </View>
  );
}

/**
 * `flex: 1` gives both values the same width, and 'stretch' makes them equally high when one name
 * needs two lines.
 */
const styles = StyleSheet.create({
  values: { gap: 8 },
  row: { gap: 10, alignItems: 'stretch' },
  value: { flex: 1, alignItems: 'stretch', justifyContent: 'center' },
  name: { gap: 4 },
  legend: { flexShrink: 1, fontSize: 11, lineHeight: 18 },
  figure: { fontSize: 20, lineHeight: 28, fontWeight: '700' },
  difference: { alignItems: 'center' },
  box: { padding: 10, borderRadius: 14 },
  amount: { fontSize: 16, lineHeight: 24, fontWeight: '700' },
});
