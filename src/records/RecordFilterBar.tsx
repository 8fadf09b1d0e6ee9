import { StyleSheet, View } from 'react-native';
import { getLocalWorkoutTypes } from '#/backend/catalogues/workoutTypes';
import { DateButtons } from '#/charts/dashboard/range/DateButtons';
import { DSButton } from '#/design/controls/DSButton';
import { Row } from '#/design/Row';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { HOME_THEME } from '#/design/theme/homeTheme';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { PeakTrendsSelectField } from './PeakTrendsSelectField';
import { peakOptionsForCategory, type RecordCategory } from './query/peakOptions';
import { recordRangeOptions } from './query/ranges';
import type { RecordFilters } from './useRecordFilters';

const CATEGORIES: readonly RecordCategory[] = ['power', 'heart_rate', 'pace'];
const PLAIN_NAMES = {
  power: 'native.n191408bbdf45',
  heart_rate: 'records.metrics.heart_rate',
  pace: 'native.n71c32b111c42',
};

export const sportOptions = () => [
  { value: 'all', label: t('native.nbbc42f8eff26') },
  ...getLocalWorkoutTypes().map(({ id, name }) => ({ value: String(id), label: name })),
];

/** Which efforts the page is about. */
export function RecordFilterBar({ filters }: { filters: RecordFilters }) {
  const theme = useXeltoTheme();
  const { category, peakType, sport, range, picked, change } = filters;
  const look = { th: HOME_THEME[theme.name], minimal: true, controlHeight: 48 };
  const ranges = recordRangeOptions().map(({ id, label, group }) => ({
    value: id,
    label: t(label),
    ...(group && { group: t(group) }),
  }));
  return (
    <DSGlassSurface style={styles.card}>
      <Row style={styles.row}>
        <PeakTrendsSelectField
          {...look}
          label={t('records.metric')}
          value={category}
          displayLabel={t(`records.metrics.${category}`)}
          options={CATEGORIES.map((value) => ({ value, label: t(PLAIN_NAMES[value]) }))}
          onChange={(next) => filters.changeCategory(next as RecordCategory)}
        />
        {category === 'heart_rate' && (
          <PeakTrendsSelectField
            {...look}
            label={t('native.n98ccb6548939')}
            value={sport}
            options={sportOptions()}
            onChange={(next) => change({ sport: next })}
          />
        )}
      </Row>
      <Row style={styles.row}>
        <PeakTrendsSelectField
          {...look}
          label={t('records.duration')}
          sheetTitle={t('records.allDurations')}
          value={peakType}
          options={peakOptionsForCategory(category).map(({ id, label }) => ({
            value: id,
            label: t(label),
          }))}
          onChange={(next) => change({ peakType: next })}
        />
        <PeakTrendsSelectField
          {...look}
          label={t('records.range')}
          value={range}
          options={ranges}
          onChange={filters.changeRange}
        />
      </Row>
      {range === 'custom' && (
        <View style={styles.custom}>
          <DateButtons
            {...picked}
            onStartChange={(start) => change({ picked: { ...picked, start } })}
            onEndChange={(end) => change({ picked: { ...picked, end } })}
          />
          <DSButton
            size="sm"
            label={t('native.n33fefce6f07e')}
            disabled={!filters.canApply}
            onPress={filters.apply}
          />
        </View>
      )}
    </DSGlassSurface>
  );
}

const styles = StyleSheet.create({
  card: { gap: 12, padding: 14, borderRadius: 20 },
  row: { gap: 10 },
  custom: { gap: 10 },
});
