import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  type CurveDateRange,
  formatDateForApi,
  isoToJalaliPicker,
} from '#/charts/render/kit/pickerDates';
import { XeltoNeumorphicDatePicker } from '#/design/calendar/XeltoNeumorphicDatePicker';
import { DSButton } from '#/design/controls/DSButton';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { useXeltoTheme } from '#/design/theme/provider';
import { formatApiDateCompact } from '#/locale/jalali';
import { t } from '#/locale/translate';
import { PDC_LABELS } from './peakTypes';

interface CurveRangeFormProps {
  /** What it begins with. */
  range: CurveDateRange;
  onApply: (range: CurveDateRange) => void;
}

/** Two days of the user's choice, which count once they are applied. */
export function CurveRangeForm({ range, onApply }: CurveRangeFormProps) {
  const theme = useXeltoTheme();
  const [pending, setPending] = useState(range);
  const [side, setSide] = useState<keyof CurveDateRange>();
  const invalid = pending.start > pending.end;
  return (
    <View style={styles.form}>
      <Row style={styles.days}>
        {(['start', 'end'] as const).map((each) => (
          <DayButton
            key={each}
            label={each === 'start' ? PDC_LABELS.from : PDC_LABELS.to}
            day={pending[each]}
            onPress={() => setSide(each)}
          />
        ))}
      </Row>
      {invalid && (
        <ChartText
          accessibilityLiveRegion="polite"
          style={[styles.problem, { color: theme.errorText }]}
        >
          {t('charts.dashboardCurve.invalidRange')}
        </ChartText>
      )}
      <DSButton
        size="sm"
        label={PDC_LABELS.applyRange}
        disabled={invalid}
        onPress={() => onApply(pending)}
      />
      <XeltoNeumorphicDatePicker
        visible={side !== undefined}
        value={isoToJalaliPicker(pending[side ?? 'start'])}
        onConfirm={(picked) => {
          const day = formatDateForApi(picked);
          if (side && day) setPending({ ...pending, [side]: day });
          setSide(undefined);
        }}
        onRequestClose={() => setSide(undefined)}
      />
    </View>
  );
}

interface DayButtonProps {
  label: string;
  day: string;
  onPress: () => void;
}

function DayButton({ label, day, onPress }: DayButtonProps) {
  const theme = useXeltoTheme();
  const { textAlign } = useAppLayout();
  const date = formatApiDateCompact(day);
  return (
    <PressTarget
      accessibilityLabel={`${label} ${date}`}
      onPress={onPress}
      style={[styles.day, { backgroundColor: theme.surfaceSunken, borderColor: theme.hairline }]}
    >
      <ChartText style={[styles.label, { color: theme.textMuted, textAlign }]}>{label}</ChartText>
      <ChartText style={[styles.date, { color: theme.text, textAlign }]}>{date}</ChartText>
    </PressTarget>
  );
}

const styles = StyleSheet.create({
  form: { gap: 12 },
  days: { gap: 8 },
  day: {
    flex: 1,
    alignItems: 'stretch',
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: 12,
    borderWidth: 1,
  },
  label: { fontSize: 11, lineHeight: 18 },
  date: { fontSize: 13, lineHeight: 20, fontWeight: '700' },
  problem: { fontSize: 12, lineHeight: 20 },
});
