import { isRecord, recordsOf } from '#/backend/api/readers';
import type { ChartEntry } from '#/backend/types';
import { addDays, phoneDay, type ServerDay } from '#/locale/serverDay';
import { type ChartRangeQuery, displayRange } from '../range/ranges';

/** Measurements are asked for up to the day after the last one: the server leaves that day out. */
export function metricTrendRange(query: ChartRangeQuery, today: ServerDay = phoneDay()) {
  const { start, end } = displayRange(query, today);
  return { start_date: start, end_date: addDays(end, 1) };
}

/** Takes away what was measured on the end date or later. */
export function clampMetricTrends(chart: ChartEntry, end: ServerDay): ChartEntry {
  if (chart.chart_type !== 'metrics_chart') return chart;
  const data = isRecord(chart.data) ? chart.data : {};
  const series = recordsOf(data.series as Record<string, unknown>[]).map((each) => ({
    ...each,
    points: recordsOf(each.points as { date?: unknown }[]).filter(
      ({ date }) => String(date).slice(0, 10) < end,
    ),
  }));
  return { ...chart, data: { ...data, series } };
}
