/*
 * Draws the charts that run over time for each of four spans, from one day to two years. For a
 * span, entriesOf makes dashboard entries that ChartInstanceCard draws, and Lines makes the points
 * for the ring, record and peak trend charts. All data is calculated from the number of days and
 * ends at the current day, so the same charts can be compared at different densities.
 */
import { View } from 'react-native';
import type { ChartEntry } from '#/backend/types';
import { ChartInstanceCard } from '#/charts/dashboard/card/ChartInstanceCard';
import { calendarDayTimestamp, DAY_MS } from '#/charts/render/kit/days';
import { RingDataPlot } from '#/charts/render/line/RingDataPlot';
import { trainingReport } from '#/charts/render/load/reports.fixture';
import { useDrawingWidth } from '#/design/kit/drawing';
import { useXeltoTheme } from '#/design/theme/provider';
import { addDays, phoneDay } from '#/locale/serverDay';
import { recordAxis } from '#/records/chart/chartPoints';
import { RecordHistoryChart } from '#/records/chart/RecordHistoryChart';
import { recordValueText } from '#/records/query/values';
import { CoachPeakTrendsChart } from '#/records/trends/CoachPeakTrendsChart';
import { trendColor } from '#/records/trends/trendColors';
import { dailyMetric, zoneWeeks } from './periodSamples';
import { Sample } from './Sample';

/**
 * The count includes today: the range starts at today plus 1 - days, so 7 starts six days ago and
 * 1 starts and ends today.
 */
const SPANS = [
  ['a day', 1],
  ['a week', 7],
  ['90 days', 90],
  ['two years', 730],
] as const;

/**
 * Read once when the module loads, and used for both the cards' date ranges and the days of the
 * records.
 */
const today = phoneDay();
const summary = (workout_summery_types: string, group_by: string) => ({
  workout_summery: { show_workout_summery: true, workout_summery_types, group_by },
});

/** What the dashboard draws over days, each with the days that it was asked for. */
function entriesOf(days: number): ChartEntry[] {
  // One report for three of the entries, so the two periodic charts and the load chart differ by
  // type and setting, not by data.
  const report = trainingReport(days);
  // Weeks are rounded up so that a short span still has one: 1 day gives 1 week, 90 days give 13.
  // The id is left out here and added below.
  const entries: Omit<ChartEntry, 'chart_id'>[] = [
    { chart_type: 'periodic_chart', setting: summary('distance', 'week'), data: report },
    { chart_type: 'periodic_chart', setting: summary('tss_actual', 'day'), data: report },
    { chart_type: 'time_in_zone', data: zoneWeeks(Math.ceil(days / 7)) },
    { chart_type: 'metrics_chart', data: { series: [dailyMetric(days)] } },
    { chart_type: 'pmc_report', setting: summary('total_time', 'week'), data: report },
  ];
  // Ids follow the position and start at 1; SpansGallery uses them as keys.
  return entries.map((entry, at) => ({ ...entry, chart_id: at + 1 }));
}

/**
 * A slow rise with a wave of 22 up and down: it starts at 240 and climbs by 1 every 12 steps.
 */
const value = (at: number) => 240 + at / 12 + 22 * Math.sin(at / 3.1);

function Lines({ days }: { days: number }) {
  // The width goes to RingDataPlot, while onLayout belongs on the View around all three charts.
  const [width, onLayout] = useDrawingWidth(330);
  const theme = useXeltoTheme();
  const last = calendarDayTimestamp();
  // Oldest first, a day apart, with the final one equal to last. A span of one day gives just
  // last.
  const times = Array.from({ length: days }, (_, at) => last - (days - 1 - at) * DAY_MS);
  // Thins the days to at most 14 efforts. 7 days keep every day; 90 days take every 7th, which
  // gives 13, the latest at index 84 and so five days before last.
  const efforts = times.filter((_, at) => at % Math.ceil(days / 14) === 0);
  // Here at counts efforts, not days, so the curve advances one step per effort. The day comes
  // from the distance to last, which is zero or negative: -5 for the latest effort of 90 days.
  const points = efforts.map((x, at) => ({
    x,
    y: Math.round(value(at)),
    id: at + 1,
    day: addDays(today, Math.round((x - last) / DAY_MS)),
  }));
  // The same efforts for three riders, each 30 higher than the one before, so the lines stay
  // apart: they start at 240, 270 and 300.
  const riders = ['Sara', 'Jonas', 'Kian'].map((athleteName, rider) => {
    // Ids run from 1 to 3 and have to match the set in visibleIds below. The athlete's fields are
    // also copied into every point.
    const athlete = { athleteId: rider + 1, athleteName, color: trendColor(theme.name, rider) };
    return {
      ...athlete,
      points: points.map(({ x, y, id }) => ({
        ...athlete,
        x,
        y: y + 30 * rider,
        recordId: id,
        workoutId: null,
        workoutTitle: null,
        workoutDay: '',
      })),
    };
  });
  // The record chart marks its last point as a top one by index, so that index must follow the
  // length of points.
  return (
    <View onLayout={onLayout}>
      <RingDataPlot
        dateOnly
        width={width}
        points={times.map((time, at) => ({ time, value: value(at) / 5 }))}
        start={times[0] ?? last}
        end={last}
        color={theme.accent}
      />
      <View style={{ height: 220 }}>
        <RecordHistoryChart
          points={points}
          top3Indices={[points.length - 1]}
          axis={recordAxis(points, 'power')}
          metric="power"
          accentColor={theme.accentText}
          onPointPress={() => undefined}
        />
      </View>
      <CoachPeakTrendsChart
        series={riders}
        visibleIds={new Set([1, 2, 3])}
        unit="W"
        formatY={(power) => recordValueText(power, 'power')}
      />
    </View>
  );
}

/** The charts that run over time, side by side with short and long ranges. */
export const SpansGallery = () =>
  SPANS.map(([name, days]) => (
    <Sample key={name} title={name}>
      {entriesOf(days).map((entry) => (
        <ChartInstanceCard
          key={entry.chart_id}
          entry={entry}
          range={days}
          dateRange={{ start: addDays(today, 1 - days), end: today }}
        />
      ))}
      <Lines days={days} />
    </Sample>
  ));
