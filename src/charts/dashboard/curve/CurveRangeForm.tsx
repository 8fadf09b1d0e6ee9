/*
 * Lets the user pick a first and a last day and hands both over at a press of the button. The days
 * are held in `pending`, converted to the picker's form for DateButtons and back again with each
 * pick. The parent hears of them through `onApply` alone.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  type CurveDateRange,
  formatDateForApi,
  isoToJalaliPicker,
} from '#/charts/render/kit/pickerDates';
import { DSButton } from '#/design/controls/DSButton';
import { ChartText } from '#/design/text/ChartText';
import { t } from '#/locale/translate';
import { DateButtons } from '../range/DateButtons';
import { PDC_LABELS } from './peakTypes';

interface CurveRangeFormProps {
  /** What it begins with. */
  range: CurveDateRange;
  onApply: (range: CurveDateRange) => void;
}

/** Two days of the user's choice, which count once they are applied. */
export function CurveRangeForm({ range, onApply }: CurveRangeFormProps) {
  // Reads `range` on the first render only; to begin with other days the form must be mounted
  // anew, by a changed key.
  const [pending, setPending] = useState(range);
  // Compares text, which works for days written year first with leading zeros: '2025-02-01' is
  // greater than '2025-01-31'. The same day on both sides is allowed.
  const invalid = pending.start > pending.end;
  const change = (side: keyof CurveDateRange) => (picked: string) => {
    const day = formatDateForApi(picked);
    // A pick that yields no day is dropped; otherwise just the picked side changes.
    if (day) setPending({ ...pending, [side]: day });
  };
  return (
    <View style={styles.form}>
      <DateButtons
        start={isoToJalaliPicker(pending.start)}
        end={isoToJalaliPicker(pending.end)}
        onStartChange={change('start')}
        onEndChange={change('end')}
      />
      {invalid && (
        <ChartText live kind="smallLoose" tone="error">
          {t('charts.dashboardCurve.invalidRange')}
        </ChartText>
      )}
      <DSButton
        size="sm"
        label={PDC_LABELS.applyRange}
        disabled={invalid}
        onPress={() => onApply(pending)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: 12, paddingVertical: 8 },
});
