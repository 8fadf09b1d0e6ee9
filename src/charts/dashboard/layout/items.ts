import type { ChartEntry, ChartSetting } from '#/backend/types';
import { t } from '#/locale/translate';
import { resolveChartDisplay } from '../definitions';

/** The analysis cards that a user adds to the dashboard and takes off it. */
export const OPTIONAL_PERFORMANCE_INSIGHTS = [
  'annual_monitoring',
  'estimated_ftp',
  'durability',
  'w_prime',
] as const;

export type OptionalInsight = (typeof OPTIONAL_PERFORMANCE_INSIGHTS)[number];

/** One place of the dashboard: "chart:" and a chart's id, or "insight:" and a type. */
export interface DashboardItem {
  key: string;
  /** The chart's or the insight's. */
  type: string;
  title: string;
  /** Of charts only. */
  setting?: ChartSetting | null;
  /** Whether the chart has a settings sheet. */
  configurable?: boolean;
}

/** A kind of chart that the library offers; its id is that of the template. */
export interface LibraryChartOption {
  id: number;
  name: string;
  chart_type: string;
}

const CONFIGURABLE = ['pmc_report', 'power_profile', 'periodic_chart', 'metrics_chart'];

export const isConfigurable = ({ chart_type }: ChartEntry): boolean =>
  CONFIGURABLE.includes(String(chart_type));

export const chartKey = ({ chart_id }: ChartEntry): string => `chart:${chart_id}`;

const chartItem = (entry: ChartEntry): DashboardItem => ({
  key: chartKey(entry),
  type: String(entry.chart_type),
  title: resolveChartDisplay(entry).title,
  setting: entry.setting,
  configurable: isConfigurable(entry),
});

const insightItem = (type: OptionalInsight): DashboardItem => ({
  key: `insight:${type}`,
  type,
  title: t(`charts.library.types.${type}.title`),
});

/** The items in the stored order; those that it doesn't know follow in their own. */
export function orderDashboardItems<Item extends { key: string }>(
  items: readonly Item[],
  keys: readonly string[],
): Item[] {
  const byKey = new Map(items.map((item) => [item.key, item]));
  const order = new Set([...keys, ...byKey.keys()]);
  return [...order].flatMap((key) => byKey.get(key) ?? []);
}

/** All that the dashboard shows; before the user arranges it, the annual plan comes first. */
export function dashboardItems(
  charts: readonly ChartEntry[],
  insights: readonly OptionalInsight[],
  keys: readonly string[],
): DashboardItem[] {
  const annual = insights.filter((type) => type === 'annual_monitoring');
  const others = insights.filter((type) => type !== 'annual_monitoring');
  const candidates = [...[...annual, ...others].map(insightItem), ...charts.map(chartItem)];
  return orderDashboardItems(candidates, keys);
}
