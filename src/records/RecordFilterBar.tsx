/*
 * Lays out the choices that decide which efforts are shown, and writes each pick back into the
 * filters it was given. It keeps no state: the fields read the current filters, and the lists of
 * options are built from them on render. The sport appears for heart rate alone, and the two date
 * buttons for a custom range alone.
 */
import { StyleSheet } from 'react-native';
import { Row } from '#/design/Row';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { HOME_THEME } from '#/design/theme/homeTheme';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { CustomDays } from './CustomDays';
import { lengthChoices, rangeChoices, sportChoices } from './filterChoices';
import { PeakTrendsSelectField } from './PeakTrendsSelectField';
import { peakOptionsForCategory, type RecordCategory } from './query/peakOptions';
import type { RecordFilters } from './useRecordFilters';

/**
 * The order in which the sheet lists them.
 */
const CATEGORIES: readonly RecordCategory[] = ['power', 'heart_rate', 'pace'];
/**
 * The names in the sheet; the closed field shows a text from records.metrics instead, by way of
 * displayLabel.
 */
const PLAIN_NAMES = {
  power: 'native.n191408bbdf45',
  heart_rate: 'records.metrics.heart_rate',
  pace: 'native.n71c32b111c42',
} as const;

/** Which efforts the page is about. */
export function RecordFilterBar({ filters }: { filters: RecordFilters }) {
  const theme = useXeltoTheme();
  // Dates being edited live in picked and are copied to custom on apply, so a half-changed range
  // doesn't count yet.
  const { today, category, peakType, sport, range, picked, change } = filters;
  // Shared by the fields so that those in a row have the same height and ground.
  const look = { th: HOME_THEME[theme.name], minimal: true, controlHeight: 48 };
  // The cast to RecordCategory holds because the options come from CATEGORIES. Category and range
  // have their own methods in the filters, while the sport, the length and the days go straight
  // through change. The lengths on offer depend on the category.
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
            options={sportChoices()}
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
          options={lengthChoices(peakOptionsForCategory(category))}
          onChange={(next) => change({ peakType: next })}
        />
        <PeakTrendsSelectField
          {...look}
          label={t('records.range')}
          value={range}
          options={rangeChoices(today)}
          onChange={filters.changeRange}
        />
      </Row>
      {range === 'custom' && (
        <CustomDays
          days={picked}
          onChange={(days) => change({ picked: days })}
          onApply={() => change({ custom: picked })}
        />
      )}
    </DSGlassSurface>
  );
}

const styles = StyleSheet.create({
  card: { gap: 12, padding: 14, borderRadius: 20 },
  row: { gap: 10 },
});
