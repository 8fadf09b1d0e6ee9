/*
 * Turns the server's body metrics into series that a chart can draw. The rows of `series` are
 * reshaped one by one, and their readings pass through `pointOf`, which drops what has no day or
 * no number. The filter for empty series must come last, because only then is it known whether any
 * point is left.
 */
import { isRecord, recordsOf } from '#/backend/api/readers';
import { serverDay } from '#/locale/serverDay';
import { givenText, type Row, readNumber } from './rows';

export interface MetricPoint {
  date: string;
  value: number;
}

export interface MetricSeries {
  metric_type_id: number;
  unit?: string;
  name: string;
  data_type?: string;
  points: MetricPoint[];
}

/** A day without a reading is left out: a weight of 0 kg would be wrong. */
function pointOf(sent: Row): MetricPoint[] {
  const date = serverDay(sent.date);
  const value = readNumber(sent.value);
  // Compares with undefined instead of testing for truth, so that a real 0 stays.
  return date === '' || value === undefined ? [] : [{ date, value }];
}

const seriesOf = ({ metric_type_id, unit, name, data_type, points }: Row): MetricSeries => ({
  metric_type_id: Number(metric_type_id ?? 0),
  unit: typeof unit === 'string' ? unit : undefined,
  name: givenText(name) ?? 'Metric',
  data_type: givenText(data_type),
  points: recordsOf(points as Row[]).flatMap(pointOf),
});

/** The body metrics that have readings. */
export function normMetricsChart(data: unknown): MetricSeries[] {
  const series = isRecord(data) ? data.series : undefined;
  return recordsOf(series as Row[])
    .map(seriesOf)
    .filter(({ points }) => points.length > 0);
}
