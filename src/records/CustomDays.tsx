/*
 * Shows two date buttons and an apply button for a range that the caller holds. An edit reports
 * the whole range again with one end replaced, and the apply button stays disabled until isRange
 * accepts both ends.
 */
import { StyleSheet, View } from 'react-native';
import { DateButtons } from '#/charts/dashboard/range/DateButtons';
import { formatDateForApi, isoToJalaliPicker } from '#/charts/render/kit/pickerDates';
import { DSButton } from '#/design/controls/DSButton';
import { t } from '#/locale/translate';
import type { CustomRange } from './query/ranges';

interface CustomDaysProps {
  days: CustomRange;
  onChange: (days: CustomRange) => void;
  onApply: () => void;
}

/** The first and the last day of a range of one's own, which counts once it is applied. */
export function CustomDays({ days, onChange, onApply }: CustomDaysProps) {
  return (
    <View style={styles.days}>
      <DateButtons
        start={isoToJalaliPicker(days.start)}
        end={isoToJalaliPicker(days.end)}
        onStartChange={(date) => onChange({ ...days, start: formatDateForApi(date) })}
        onEndChange={(date) => onChange({ ...days, end: formatDateForApi(date) })}
      />
      <DSButton
        size="sm"
        label={t('native.n33fefce6f07e')}
        style={styles.apply}
        disabled={!isRange(days)}
        onPress={onApply}
      />
    </View>
  );
}

/**
 * The ends are compared as text, which gives the order of days while both are written year first
 * with padded months and days: '2024-03-09' comes before '2024-03-10'. Equal ends pass, so a
 * single day is a range.
 */
export const isRange = ({ start, end }: CustomRange): boolean =>
  start !== '' && end !== '' && start <= end;

const styles = StyleSheet.create({ days: { gap: 10 }, apply: { alignSelf: 'stretch' } });
