/*
 * Turns the records found into chart points and draws them in a card, under a head with the period
 * and, for power, a switch of unit. The points, the best three and the axis are worked out
 * together from one sorted list and handed to the chart for the platform. A press on a point goes
 * to the caller through onSelect, and a change of unit goes back into the shared filters. Without
 * points a smaller placeholder takes the chart's place.
 */
import { useMemo } from 'react';
import { Platform, StyleSheet, useWindowDimensions, View } from 'react-native';
import type { PeakRecord } from '#/backend/types';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { ChartText } from '#/design/text/ChartText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { bestThree, mapRecordsToChartPoints, recordAxis } from './chart/chartPoints';
import { RecordChartPage } from './chart/RecordChartPage';
import { RecordHistoryChart } from './chart/RecordHistoryChart';
import type { RecordFilters } from './useRecordFilters';

interface RecordChartCardProps {
  filters: RecordFilters;
  /** Nothing while nobody knows whether there are any. */
  found: readonly PeakRecord[] | undefined;
  /**
   * Reaches the native chart alone; the one for the web isn't given it.
   */
  selectedId?: number;
  rangeLabel: string;
  onSelect: (id: number) => void;
}

/**
 * Power has no caption, since its head holds the switch of unit instead. The category is checked
 * before the lookup, which also lets the compiler accept it as a key.
 */
const CAPTIONS = { heart_rate: 'native.n3273e619b5ba', pace: 'native.n845d8d7735c8' } as const;

/**
 * Pace has its own blue in both themes. Heart rate is red in the dark theme and falls back to the
 * theme's accent otherwise, as power does.
 */
function useAccent(category: RecordFilters['category']): string {
  const theme = useXeltoTheme();
  if (category === 'pace') return '#0EA5E9';
  return category === 'heart_rate' && theme.name === 'dark' ? '#E5394B' : theme.accentText;
}

/** The efforts over time, and the unit in which power is counted. */
export function RecordChartCard({
  filters,
  found,
  selectedId,
  rangeLabel,
  onSelect,
}: RecordChartCardProps) {
  const theme = useXeltoTheme();
  // The chart's room is a share of the window: in one 800 high it gets 224, and the placeholder
  // half of that, 112.
  const { height } = useWindowDimensions();
  const { category, metric, metricType, unit, change } = filters;
  const accentColor = useAccent(category);
  // Kept between renders because the charts receive these objects as props; they are made anew
  // when the records or the metric change, and not when another effort is selected.
  const { points, top3Indices, axis } = useMemo(() => {
    // Sorting by x has to come before bestThree, whose indices must fit the order in which the
    // points are drawn. While the records are unknown an empty list stands in, which leads to the
    // placeholder.
    const drawn = mapRecordsToChartPoints(found ?? [], metricType).sort((a, b) => a.x - b.x);
    return {
      points: drawn,
      top3Indices: bestThree(drawn, metric),
      axis: recordAxis(drawn, metric),
    };
  }, [found, metricType, metric]);
  const chart = { points, top3Indices, axis, metric, accentColor, onPointPress: onSelect };
  // The placeholder shows its icon alone while found is undefined. Its text appears once a list
  // has come that yields no points, so a page still loading doesn't claim to be empty.
  return (
    <DSGlassSurface entrance style={styles.card}>
      <View style={styles.head}>
        {category !== 'power' && (
          <ChartText kind="large" bold>
            {t(CAPTIONS[category])}
          </ChartText>
        )}
        <View style={[styles.period, { backgroundColor: theme.surfaceSunken }]}>
          <Icon name="ion/calendar-outline" size={13} color={theme.textMuted} />
          <ChartText kind="smallTight" tone="muted">
            {rangeLabel}
          </ChartText>
        </View>
        {category === 'power' && (
          <DSSegmented
            size="sm"
            accessibilityLabel={t('records.powerUnit')}
            value={unit}
            onChange={(next) => change({ unit: next })}
            options={[
              { value: 'value', label: t('records.watts') },
              { value: 'wkg', label: t('records.units.wkg') },
            ]}
            style={styles.units}
          />
        )}
      </View>
      {points.length > 0 ? (
        <View style={{ height: height * 0.28 }}>
          {Platform.OS === 'web' ? (
            <RecordChartPage {...chart} />
          ) : (
            <RecordHistoryChart {...chart} selectedRecordId={selectedId} />
          )}
        </View>
      ) : (
        <View style={[styles.empty, { height: height * 0.14 }]}>
          <Icon name="ion/analytics-outline" size={26} color={theme.textMuted} />
          {found && (
            <ChartText kind="smallTight" tone="muted">
              {t('native.n912710d1fb64')}
            </ChartText>
          )}
        </View>
      )}
    </DSGlassSurface>
  );
}

const styles = StyleSheet.create({
  card: { gap: 8, padding: 14, borderRadius: 20 },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 10,
  },
  period: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: 14,
  },
  units: { width: 170 },
  empty: { alignItems: 'center', justifyContent: 'center', gap: 8 },
});
