import type { ChartEntry, ChartSetting } from '#/backend/types';
import { periodicChoice } from '../definitions';

/** Each trend of an athlete: its screen, its chart and what that sums up. */
const TRENDS = {
  readiness: { route: 'readinessChart', type: 'pmc_report', summary: undefined },
  tss: { route: 'trainingLoadChart', type: 'periodic_chart', summary: 'tss_actual' },
  distance: { route: 'distanceChart', type: 'periodic_chart', summary: 'distance' },
  time: { route: 'durationChart', type: 'periodic_chart', summary: 'total_time' },
  metrics: { route: 'metricTrends', type: 'metrics_chart', summary: undefined },
} as const;

export type DedicatedMetric = keyof typeof TRENDS;

export const ATHLETE_TREND_ROUTES = {
  readiness: TRENDS.readiness.route,
  tss: TRENDS.tss.route,
  distance: TRENDS.distance.route,
  time: TRENDS.time.route,
} as const;

export const isDedicatedMetric = (name: unknown): name is DedicatedMetric =>
  typeof name === 'string' && Object.hasOwn(TRENDS, name);

/** The metric that a trend screen shows when it isn't told. */
export const metricOfRoute = (route: string): DedicatedMetric =>
  (Object.keys(TRENDS) as DedicatedMetric[]).find((name) => TRENDS[name].route === route) ??
  'readiness';

export const chartTypeOf = (metric: DedicatedMetric): string => TRENDS[metric].type;

/** The metric whose chart this is, by the mark in its setting. */
export const markOf = ({ setting }: ChartEntry): unknown => setting?.athlete_detail_metric;

/** Charts that belong to the trend screens, not to the dashboard. */
export function isDedicatedAthleteChart(chart: Pick<ChartEntry, 'chart_type' | 'setting'>) {
  const { chart_type: type, setting } = chart;
  if (setting?.athlete_detail_metric) return true;
  if (type !== 'periodic_chart') {
    return ['pmc_report', 'readiness_trend', 'readiness'].includes(String(type));
  }
  return ['tss_actual', 'distance', 'total_time'].includes(periodicChoice(setting).metric);
}

/** Whether the chart can serve as that of the metric. */
export function matchesAthleteChart(chart: ChartEntry, metric: DedicatedMetric): boolean {
  const mark = markOf(chart);
  if (mark) return mark === metric;
  const { type, summary } = TRENDS[metric];
  // A chart of body metrics may be one that the user put on the dashboard.
  if (metric === 'metrics' || chart.chart_type !== type) return false;
  return summary === undefined || periodicChoice(chart.setting).metric === summary;
}

/** The metric's chart in a list: the marked one, else the first that can serve. */
export const findAthleteChart = (charts: readonly ChartEntry[], metric: DedicatedMetric) =>
  charts.find((chart) => markOf(chart) === metric) ??
  charts.find((chart) => matchesAthleteChart(chart, metric));

/** What the setting of the metric's chart has to hold. */
export function dedicatedChartDefaults(metric: DedicatedMetric): ChartSetting {
  const { summary } = TRENDS[metric];
  const mark = { athlete_detail_metric: metric };
  if (summary === undefined) return mark;
  return {
    ...mark,
    workout_types: [0],
    workout_summery: {
      show_workout_summery: true,
      workout_summery_types: summary,
      group_by: 'week',
      show_planed_vs_actual_values: false,
    },
  };
}
