/*
 * Draws the controls that choose what the trends compare and turns every choice into a complete
 * new filter object. It keeps no state of its own: filters and days come in from the parent and go
 * back through onChange and onDaysChange. A new category or range passes through withTrendCategory
 * or withTrendRange, while metric, length and sport are merged straight into the current filters.
 * Custom days travel in two steps: editing changes the days alone, and applying copies both into
 * the filters together with customRangeApplied.
 */
import { StyleSheet, View } from 'react-native';
import { useToday } from '#/backend/services/appReturn';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { Row } from '#/design/Row';
import { HOME_THEME } from '#/design/theme/homeTheme';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { CustomDays } from '../CustomDays';
import { lengthChoices, rangeChoices, sportChoices } from '../filterChoices';
import { PeakTrendsSelectField } from '../PeakTrendsSelectField';
import { coachTrendPeakOptionsForCategory } from '../query/peakOptions';
import type { CustomRange } from '../query/ranges';
import { type PeakTrendFilters, withTrendCategory, withTrendRange } from './trendFilters';

interface TrendFilterBarProps {
  filters: PeakTrendFilters;
  /**
   * Receives the whole filter object, not a patch, so the caller can store it as it comes.
   */
  onChange: (filters: PeakTrendFilters) => void;
  /** The days that are being chosen; they count once they are applied. */
  days: CustomRange;
  onDaysChange: (days: CustomRange) => void;
}

/** What is compared: the effort, the time and the sport. */
export function TrendFilterBar({ filters, onChange, days, onDaysChange }: TrendFilterBarProps) {
  const th = HOME_THEME[useXeltoTheme().name];
  // Goes into rangeChoices, so the ranges on offer are built from the current day.
  const today = useToday();
  // The category steers two controls below: the switch of units is there for power alone, and the
  // lengths on offer follow from it. metricType stays in the filters while its switch is hidden,
  // so whoever reads it must look at the category too, as peakTrendPoints does.
  const { category, metricType, peakType, rangeId, sportId } = filters;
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
          options={lengthChoices(coachTrendPeakOptionsForCategory(category))}
          onChange={(next) => onChange({ ...filters, peakType: next })}
        />
        <PeakTrendsSelectField
          compact
          th={th}
          label={t('native.nd3c3d9804fef')}
          value={rangeId}
          options={rangeChoices(today)}
          onChange={(next) => onChange(withTrendRange(filters, next))}
        />
        <PeakTrendsSelectField
          compact
          th={th}
          label={t('native.n98ccb6548939')}
          value={sportId}
          options={sportChoices()}
          onChange={(next) => onChange({ ...filters, sportId: next })}
        />
      </Row>
      {rangeId === 'custom' && (
        <CustomDays
          days={days}
          onChange={onDaysChange}
          onApply={() =>
            onChange({
              ...filters,
              customStartDate: days.start,
              customEndDate: days.end,
              customRangeApplied: true,
            })
          }
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { gap: 10 },
  fields: { gap: 8, alignItems: 'flex-start' },
});
