import { StyleSheet, View } from 'react-native';
import { getLocalWorkoutTypes } from '#/backend/catalogues/workoutTypes';
import { useToday } from '#/backend/services/appReturn';
import { DateButtons } from '#/charts/dashboard/range/DateButtons';
import { formatDateForApi, isoToJalaliPicker } from '#/charts/render/kit/pickerDates';
import { DSButton } from '#/design/controls/DSButton';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { Row } from '#/design/Row';
import { HOME_THEME } from '#/design/theme/homeTheme';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { PeakTrendsSelectField } from '../PeakTrendsSelectField';
import { coachTrendPeakOptionsForCategory } from '../query/peakOptions';
import { type CustomRange, recordRangeOptions } from '../query/ranges';
import { type PeakTrendFilters, withTrendCategory, withTrendRange } from './trendFilters';

interface TrendFilterBarProps {
  filters: PeakTrendFilters;
  onChange: (filters: PeakTrendFilters) => void;
  /** The days that are being chosen; they count once they are applied. */
  days: CustomRange;
  onDaysChange: (days: CustomRange) => void;
}

/** What is compared: the effort, the time and the sport. */
export function TrendFilterBar({ filters, onChange, days, onDaysChange }: TrendFilterBarProps) {
  const th = HOME_THEME[useXeltoTheme().name];
  const today = useToday();
  const { category, metricType, peakType, rangeId, sportId } = filters;
  const sports = getLocalWorkoutTypes().map(({ id, name }) => ({ value: String(id), label: name }));
  const ranges = recordRangeOptions(today).map(({ id, label, group }) => ({
    value: id,
    label: t(label),
    ...(group && { group: t(group) }),
  }));
  return (
    <View style={styles.bar}>
      <DSSegmented
        size="sm"
        value={category}
        onChange={(next) => onChange(withTrendCategory(filters, next))}
        options={[
          { value: 'power', label: t('native.n0737b0d0ccf7') },
          { value: 'heart_rate', label: t('native.n66d1c835e5f7') },
          { value: 'pace', label: t('native.n71c32b111c42') },
        ]}
      />
      {category === 'power' && (
        <DSSegmented
          size="sm"
          value={metricType}
          onChange={(next) => onChange({ ...filters, metricType: next })}
          options={[
            { value: 'value', label: t('native.n82cc5ee4dbae') },
            { value: 'wkg', label: t('native.n54aa529f1280') },
          ]}
        />
      )}
      <Row style={styles.fields}>
        <PeakTrendsSelectField
          compact
          th={th}
          label={t('native.n31716925baca')}
          value={peakType}
          options={coachTrendPeakOptionsForCategory(category).map(({ id, label }) => ({
            value: id,
            label: t(label),
          }))}
          onChange={(next) => onChange({ ...filters, peakType: next })}
        />
        <PeakTrendsSelectField
          compact
          th={th}
          label={t('native.nd3c3d9804fef')}
          value={rangeId}
          options={ranges}
          onChange={(next) => onChange(withTrendRange(filters, next))}
        />
        <PeakTrendsSelectField
          compact
          th={th}
          label={t('native.n98ccb6548939')}
          value={sportId}
          options={[{ value: 'all', label: t('native.nbbc42f8eff26') }, ...sports]}
          onChange={(next) => onChange({ ...filters, sportId: next })}
        />
      </Row>
      {rangeId === 'custom' && (
        <>
          <DateButtons
            start={isoToJalaliPicker(days.start)}
            end={isoToJalaliPicker(days.end)}
            onStartChange={(date) => onDaysChange({ ...days, start: formatDateForApi(date) })}
            onEndChange={(date) => onDaysChange({ ...days, end: formatDateForApi(date) })}
          />
          <DSButton
            size="sm"
            label={t('native.n33fefce6f07e')}
            style={styles.apply}
            disabled={!isRange(days)}
            onPress={() =>
              onChange({
                ...filters,
                customStartDate: days.start,
                customEndDate: days.end,
                customRangeApplied: true,
              })
            }
          />
        </>
      )}
    </View>
  );
}

export const isRange = ({ start, end }: CustomRange): boolean =>
  start !== '' && end !== '' && start <= end;

const styles = StyleSheet.create({
  bar: { gap: 10 },
  apply: { alignSelf: 'stretch' },
  fields: { gap: 8, alignItems: 'flex-start' },
});
