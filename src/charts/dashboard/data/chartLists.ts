import equal from 'fast-deep-equal';
import { answerField, answerList, recordsOf } from '#/backend/api/readers';
import type { Answer, ChartCategories, ChartEntry, ChartTemplate } from '#/backend/types';
import { readReport } from '#/charts/render/load/report';
import { isDedicatedAthleteChart } from '../dedicated/athleteCharts';
import type { LibraryChartOption } from '../layout/items';

const DASHBOARD_CHART_TYPES = [
  'metrics_chart',
  'periodic_chart',
  'power_profile',
  'running_profile',
  'time_in_zone',
  'fitness_summery_report',
];

const isOnDashboard = (chart: Pick<ChartEntry, 'chart_type' | 'setting'>): boolean =>
  DASHBOARD_CHART_TYPES.includes(String(chart.chart_type)) && !isDedicatedAthleteChart(chart);

const byPriority = (a: ChartEntry, b: ChartEntry): number => (a.priority ?? 0) - (b.priority ?? 0);

/** All charts of an answer, each with its report in the one form that is drawn. */
export const chartsIn = (answer: Answer<ChartEntry[]> | null | undefined): ChartEntry[] =>
  answerList(answer).map((chart) => ({ ...chart, data: readReport(chart) }));

/** The charts of the dashboard, in their order. */
export const extractUserCharts = (charts: readonly ChartEntry[]): ChartEntry[] =>
  charts.filter(isOnDashboard).sort(byPriority);

/** All templates of an answer, which has them in a list for each category. */
export function allTemplates(answer: Answer<{ charts?: ChartCategories }>): ChartTemplate[] {
  const categories = Object.values(answerField(answer, 'charts') ?? {});
  return categories.flatMap((list) => recordsOf(list));
}

/** One template of each kind that belongs on the dashboard. */
export function extractAvailableCharts(templates: readonly ChartTemplate[]): LibraryChartOption[] {
  const options = new Map<string, LibraryChartOption>();
  for (const template of templates.filter(isOnDashboard)) {
    const type = String(template.chart_type);
    const name = template.fa_name || template.en_name || template.name || type;
    if (!options.has(type)) options.set(type, { id: template.id, name, chart_type: type });
  }
  return [...options.values()];
}

/**
 * A newer list in which everything that is the same stayed the same object: nothing of it has to be
 * worked out or drawn again.
 */
export function keepEqual(
  charts: readonly ChartEntry[],
  newer: readonly ChartEntry[],
): readonly ChartEntry[] {
  const before = new Map(charts.map((chart) => [chart.chart_id, chart]));
  const kept = newer.map((chart) => {
    const old = before.get(chart.chart_id);
    if (!old || !equal(old.data, chart.data)) return chart;
    const same = { ...chart, data: old.data };
    return equal(old, same) ? old : same;
  });
  return kept.length === charts.length && kept.every((each, at) => each === charts[at])
    ? charts
    : kept;
}
