/*
 * Turns the workouts of a report into one chart of bars by period, with the planned values as a
 * dotted line where they are asked for. The settings choose the metric and the grouping;
 * `buildPmcSummary` gives both lists of points for them, which then become the series of
 * `ChartPeriodic`. Notes take the place of what has no values. `ChartNote` also serves the card
 * around this summary.
 */
import { StyleSheet, View } from 'react-native';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { useAppLayout } from '#/design/layout';
import { ChartText } from '#/design/text/ChartText';
import { xeltoFonts } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { CutLegend } from '../kit/ChartLegend';
import { type ChartDates, chartGrouping, groupingName, isCut } from '../kit/days';
import { BLUE, GOLD } from '../palette';
import { useOutsideChart } from '../panel/fullScreen';
import { ChartPeriodic } from '../periodic/ChartPeriodic';
import { ChartName } from '../touch/chartName';
import type { PeriodicSeries } from './points';
import type { PeriodicData } from './report';
import type { PmcChartSettings } from './settings';
import { buildPmcSummary } from './summary';

interface LoadSummaryProps {
  data: PeriodicData;
  settings: PmcChartSettings;
  /** The days that the data is of, where they are known. */
  read?: ChartDates;
  onDatePress?: (start: string, end: string) => void;
}

/** One metric of the workouts by day, week or month, beside what was planned of it. */
export function LoadSummary({ data, settings, read, onDatePress }: LoadSummaryProps) {
  const { text } = useFeatureColors();
  const { textAlign } = useAppLayout();
  // Put around the press on a date only where there is one, so that without `onDatePress` the
  // chart gets no handler either.
  const outside = useOutsideChart();
  const { workout_summery_types, group_by, show_planed_vs_actual_values } =
    settings.workout_summery;
  // The metric is used as it is in the keys of its name and its unit, so each metric that can be
  // set needs a text under both.
  const metric = workout_summery_types ?? 'tss_actual';
  const group = chartGrouping(group_by);
  const { actual, planned } = buildPmcSummary(data, metric, group);
  // One cut period among the bars is enough to bring up the legend below the chart. Planned values
  // aren't marked.
  const bars = actual.map((period) => ({ ...period, cut: isCut(period, read) }));
  // Just a plain `true` turns the comparison on; a setting that is absent leaves it off.
  const compared = show_planed_vs_actual_values === true;
  const name = t(`charts.pmcSettings.summaryMetrics.${metric}`);
  // The bars come first in the list, and they name the same axis as the planned line, so that both
  // can be read against one scale.
  const series: PeriodicSeries[] = [
    { key: metric, label: name, color: GOLD, points: bars, kind: 'bar', axis: 'right' },
  ];
  // Without planned values no empty series is added; a note below says so instead. If there are no
  // actual values, the chart gives way to a note, and planned ones aren't drawn either.
  if (compared && planned.length > 0) {
    const label = t('pmcSummary.planned');
    series.push({
      key: 'planned',
      label,
      color: BLUE,
      points: planned,
      kind: 'dotline',
      axis: 'right',
    });
  }
  // Seen above the chart and also given to it as its name, so the two can't differ.
  const title = [name, groupingName(group)].join(' · ');
  return (
    <View style={styles.summary}>
      <ChartText style={[styles.title, { color: text, textAlign }]}>{title}</ChartText>
      <ChartNote>{t(`pmcSummary.units.${metric}`)}</ChartNote>
      {actual.length > 0 ? (
        <ChartName value={title}>
          <ChartPeriodic
            series={series}
            settings={settings}
            height={220}
            tssAxis={metric === 'tss_actual'}
            onDatePress={onDatePress && outside(onDatePress)}
          />
        </ChartName>
      ) : (
        <ChartNote>{t('pmcSummary.empty')}</ChartNote>
      )}
      {bars.some(({ cut }) => cut) && <CutLegend color={GOLD} />}
      {compared && planned.length === 0 && <ChartNote>{t('pmcSummary.noPlanned')}</ChartNote>}
    </View>
  );
}

/** A quiet line in a chart's panel. */
export function ChartNote({ children }: { children: string }) {
  const { muted } = useFeatureColors();
  const { textAlign } = useAppLayout();
  return <ChartText style={[styles.note, { color: muted, textAlign }]}>{children}</ChartText>;
}

const styles = StyleSheet.create({
  summary: { marginTop: 16, gap: 4 },
  title: { paddingHorizontal: 16, fontFamily: xeltoFonts.bold, fontSize: 14, lineHeight: 22 },
  note: { paddingHorizontal: 16, fontSize: 12, lineHeight: 20 },
});
