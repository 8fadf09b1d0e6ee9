/*
 * Shows one check-in metric as a card with its selected value, its period and a plot. The records
 * are reduced to dated entries, the metric is picked from those, and both give the trend that is
 * drawn. The state kept here is whether the month is open, which metric was chosen and which day
 * was selected. The switch and the plot only report a choice; the selected point then returns to
 * the plot as a prop.
 */
import { type ReactNode, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DSSegmented } from '#/design/controls/DSSegmented';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { useXeltoTheme, XeltoThemeProvider } from '#/design/theme/provider';
import { MISSING } from '#/locale/digits';
import { compactDayText } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { readingName } from '../readings';
import type { DailyCheckinRecord } from '../types';
import { TrendPlot } from './TrendPlot';
import {
  availableMetrics,
  isMeasured,
  numberLabel,
  shownMetric,
  type TrendKey,
  trendEntries,
  trendOf,
} from './trendData';

interface CheckinTrendProps {
  records: readonly DailyCheckinRecord[];
  onHistory?: () => void;
}

/**
 * Readings share their names with the rest of the check-in, while answers have short names of
 * their own.
 */
const nameOf = (key: TrendKey): string =>
  isMeasured(key) ? readingName(key) : t(`dailyCheckin.short.${key}`);

/** One of the check-in's values over the last week, or the last month, that has entries. */
export function CheckinTrend({ records, onHistory }: CheckinTrendProps) {
  useLocale();
  // Read outside the dark provider below, so it suits only the note and the link, which stand
  // outside it too.
  const theme = useXeltoTheme();
  const [expanded, setExpanded] = useState(false);
  // While this is undefined, the metric with most values in the last week is shown, and that may
  // change with the records. A choice outlives collapsing, although the switch is hidden then.
  const [chosen, choose] = useState<TrendKey>();
  const [day, selectDay] = useState<string>();
  const entries = useMemo(() => trendEntries(records), [records]);
  // The choice counts only while some entry has a value for it; otherwise the metric is ranked as
  // if nothing had been chosen.
  const metric = useMemo(() => shownMetric(entries, chosen), [entries, chosen]);
  const trend = useMemo(
    () => metric && trendOf(entries, metric.key, expanded),
    [entries, metric, expanded],
  );
  // No metric means that no entry has a value for any of them. This return has to stay below the
  // hooks, which React needs in the same order at each render.
  if (!metric || !trend) {
    return (
      <DataText style={[styles.note, { color: theme.textMuted }]}>
        {t('checkinTrend.none')}
      </DataText>
    );
  }
  const { points } = trend;
  // The selected day is kept when the card is toggled, so it may lie outside the period. With a
  // last entry on 5 May, a selected 10 April isn't in the week from 29 April, so the newest point
  // is shown; after expanding, 10 April is selected again. Without points in the period this is
  // undefined, and a note replaces the plot.
  const selected = points.find((point) => point.day === day) ?? points.at(-1);
  const value = selected ? numberLabel(selected.value) : MISSING;
  return (
    <View style={styles.trend}>
      {expanded && (
        <DSSegmented
          testID="checkin-trend-metrics"
          size="sm"
          scrollable
          scrollButtons
          value={metric.key}
          options={availableMetrics(entries).map(({ key }) => ({ value: key, label: nameOf(key) }))}
          onChange={(key) => {
            choose(key);
            // The new metric then opens at its own newest point instead of at the day picked for
            // the former one.
            selectDay(undefined);
          }}
        />
      )}
      <XeltoThemeProvider theme="dark">
        <Card
          name={nameOf(metric.key)}
          unit={metric.unit}
          value={value}
          last={trend.last}
          expanded={expanded}
          onToggle={() => setExpanded(!expanded)}
        >
          {selected ? (
            <View style={!isMeasured(trend.key) && styles.reversed}>
              <Row style={styles.point}>
                <Small testID="checkin-trend-point-date">{compactDayText(selected.day)}</Small>
                <Small testID="checkin-trend-point-value">
                  {workoutDigits(withUnit(value, metric.unit))}
                </Small>
              </Row>
              <View testID="checkin-trend-plot">
                <TrendPlot
                  trend={trend}
                  selected={selected}
                  value={`${compactDayText(selected.day)} · ${withUnit(value, metric.unit)}`}
                  onSelect={(point) => selectDay(point.day)}
                />
              </View>
            </View>
          ) : (
            <Small>{t('checkinTrend.noneInPeriod')}</Small>
          )}
          <Small>{t(points.length === 1 ? 'checkinTrend.one' : 'checkinTrend.hint')}</Small>
        </Card>
      </XeltoThemeProvider>
      {expanded && onHistory && (
        <PressTarget
          accessibilityRole="link"
          accessibilityLabel={t('checkinTrend.details')}
          onPress={onHistory}
        >
          <DataText style={[styles.link, { color: theme.accentText }]}>
            {t('checkinTrend.details')}
          </DataText>
        </PressTarget>
      )}
    </View>
  );
}

/** Such as "52 ms" and "4/5". */
const withUnit = (value: string, unit: string): string =>
  unit.startsWith('/') ? `${value}${unit}` : `${value} ${unit}`;

interface CardProps {
  name: string;
  unit: string;
  /**
   * Without its unit and not yet in the locale's digits: the card adds both. It may also be the
   * mark for a missing value.
   */
  value: string;
  /**
   * The day of the newest entry, even if that entry has no value for this metric or an earlier
   * point is selected.
   */
  last: string;
  expanded: boolean;
  onToggle: () => void;
  children: ReactNode;
}

/**
 * A component of its own so that its theme hook runs below the dark provider; in the parent the
 * same call gives the outer theme.
 */
function Card({ name, unit, value, last, expanded, onToggle, children }: CardProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const period = `${t(expanded ? 'checkinTrend.month' : 'checkinTrend.week')} ·`;
  return (
    <View style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
      <PressTarget
        accessibilityLabel={t(expanded ? 'checkinTrend.collapse' : 'checkinTrend.expand')}
        value={[name, withUnit(workoutDigits(value), unit), compactDayText(last)]}
        expanded={expanded}
        onPress={onToggle}
        style={[row, styles.head]}
      >
        <View style={styles.words}>
          <DataText style={[styles.name, { color: theme.text, fontFamily: theme.fontBold }]}>
            {name}
          </DataText>
          <Row style={styles.period}>
            <Small>{period}</Small>
            <Small>{compactDayText(last)}</Small>
          </Row>
        </View>
        <DataText style={[styles.value, { color: theme.text }]}>{workoutDigits(value)}</DataText>
        <Small>{unit}</Small>
        <Small>{expanded ? '⌃' : '⌄'}</Small>
      </PressTarget>
      {children}
    </View>
  );
}

/**
 * Takes its colour from the nearest provider, so inside the card it is the dark theme's.
 */
function Small({ children, testID }: { children: string; testID?: string }) {
  const theme = useXeltoTheme();
  return (
    <DataText testID={testID} style={[styles.small, { color: theme.textMuted }]}>
      {children}
    </DataText>
  );
}

const styles = StyleSheet.create({
  trend: { gap: 10 },
  note: { fontSize: 13, lineHeight: 20 },
  card: { gap: 8, padding: 14, borderRadius: 18 },
  head: { alignItems: 'center', justifyContent: 'flex-start', gap: 6 },
  words: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 24 },
  value: { fontSize: 26, lineHeight: 34 },
  // Answers have their row below the bars.
  reversed: { flexDirection: 'column-reverse' },
  // The date stays whole.
  period: { flexWrap: 'wrap', columnGap: 4 },
  point: { justifyContent: 'space-between' },
  small: { fontSize: 12, lineHeight: 19 },
  link: { fontSize: 13, lineHeight: 20 },
});
