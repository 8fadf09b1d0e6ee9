import { listIn, recordsOf } from '#/backend/api/readers';
import { serverNumber } from '#/workout-model/numbers';
import { type ChartGrouping, chartDay, chartPeriod, chartTime } from '../kit/days';
import { inOrder, type PeriodicPoint } from './points';
import type { ChartRow, PeriodicData, PmcReport } from './report';

export type LoadData = PmcReport | PeriodicData | null | undefined;

interface MetricRule {
  /** From the server's unit to kilometres, hours or kilojoules. */
  divisor?: number;
  /** The field of what was planned. */
  planned?: string;
  /** How the server spells the field at times. */
  spelled?: string;
}

const RULES = new Map<string, MetricRule>([
  ['tss_actual', { planned: 'tss_planned', spelled: 'tss' }],
  ['distance', { planned: 'distance_planned', divisor: 1000 }],
  ['total_time', { planned: 'total_time_planned', divisor: 3600 }],
  ['total_ascent', { spelled: 'total_assent' }],
  ['total_descent', { spelled: 'total_secent' }],
  ['work', { divisor: 1000 }],
]);

const readMetric = (row: ChartRow, metric: string): number | null =>
  serverNumber(row[metric] ?? row[RULES.get(metric)?.spelled ?? metric]);

const timeOf = (row: ChartRow): number =>
  chartTime(row.workout_day ?? row.calculation_date ?? row.date);

/** Whether some row has the metric on a day. */
export const hasMetric = (rows: readonly ChartRow[], metric: string): boolean =>
  rows.some((row) => readMetric(row, metric) !== null && !Number.isNaN(timeOf(row)));

/** The rows of what was done: by day where the server sent such, else by workout. */
function actualRows(data: LoadData, metric: string): readonly ChartRow[] {
  const daily = data?.training_summary?.daily;
  const days = recordsOf(daily);
  if (listIn(daily) && (days.length === 0 || hasMetric(days, metric))) return days;
  const workouts = recordsOf(data?.workout_summery);
  if (metric !== 'tss_actual' || hasMetric(workouts, metric)) return workouts;
  return recordsOf<ChartRow>(data?.pmc);
}

/** The values of each day, week or month added up, or their mean; what has none is left out. */
function periods(
  rows: readonly ChartRow[],
  field: string,
  group: ChartGrouping,
  { divisor = 1, mean = false },
): PeriodicPoint[] {
  const found = new Map<number, { sum: number; count: number; last: number }>();
  for (const row of rows) {
    const value = readMetric(row, field);
    const time = timeOf(row);
    if (value === null || Number.isNaN(time)) continue;
    const [first, last] = chartPeriod(time, group);
    const period = found.get(first);
    if (!period) found.set(first, { sum: value, count: 1, last });
    else {
      period.sum += value;
      period.count += 1;
    }
  }
  const points = Array.from(found, ([x, { sum, count, last }]) => {
    const startDate = chartDay(x);
    const endDate = last === x ? startDate : chartDay(last);
    return { x, y: sum / (mean ? count : 1) / divisor, startDate, endDate };
  });
  return inOrder(points);
}

/** A metric of the workouts by day, week or month: what was done, and what was planned. */
export function buildPmcSummary(
  data: LoadData,
  metric: string,
  group: ChartGrouping = 'week',
): { actual: PeriodicPoint[]; planned: PeriodicPoint[] } {
  const { divisor, planned } = RULES.get(metric) ?? {};
  const mean = metric === 'if_actual';
  return {
    actual: periods(actualRows(data, metric), metric, group, { divisor, mean }),
    planned: planned ? periods(recordsOf(data?.workout_summery), planned, group, { divisor }) : [],
  };
}
