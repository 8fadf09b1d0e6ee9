import type { PeakRecord } from '#/backend/types';
import { chartTime, formatTimestampMonth, isOverYear } from '#/charts/render/kit/days';
import { niceTicks } from '#/charts/render/kit/ticks';
import { rangeOf } from '#/design/kit/plot';
import { type ServerDay, shortDayText } from '#/locale/serverDay';
import { serverTime } from '#/locale/serverTime';
import { serverNumber } from '#/workout-model/numbers';
import type { PowerUnit } from '../query/historyQuery';
import { type RecordMetric, recordDay } from '../query/values';

export interface RecordChartPoint {
  /** The time of the effort, which only orders the points. */
  x: number;
  y: number;
  id: number;
  /** The day that is shown, wherever the phone is. */
  day: ServerDay;
}

/** The records that have a time and a value, in their order. */
export const mapRecordsToChartPoints = (
  records: readonly PeakRecord[],
  unit: PowerUnit,
): RecordChartPoint[] =>
  records.flatMap((record) => {
    const y = serverNumber(unit === 'wkg' ? (record.wkg ?? record.value) : record.value);
    const x = serverTime(record.record_date);
    return x && y ? [{ x, y, id: record.id, day: recordDay(record) }] : [];
  });

export interface ValueAxis {
  min: number;
  max: number;
  ticks: number[];
}

/** Whole numbers around two values, at a step of one digit. */
export function recordIntegerAxis(low: number, high: number): ValueAxis {
  const rough = Math.max(1, (high - low) / 2);
  const magnitude = 10 ** Math.floor(Math.log10(rough));
  const step = Math.max(1, Math.ceil(rough / magnitude) * magnitude);
  const min = Math.max(0, Math.floor(low / step) * step);
  const max = Math.max(min + step, Math.ceil(high / step) * step);
  const count = Math.round((max - min) / step) + 1;
  return { min, max, ticks: Array.from({ length: count }, (_, at) => min + at * step) };
}

const PACE_STEPS = [5, 10, 15, 30, 60, 120, 300, 600];

/** Paces stand at round times, and few watts per kilogram need their decimals. */
function metricAxis(low: number, high: number, metric: RecordMetric): ValueAxis {
  if (metric === 'power' || metric === 'heart_rate') return recordIntegerAxis(low, high);
  if (metric === 'wkg') return axisOf(niceTicks(low, high, 3));
  const step = PACE_STEPS.find((each) => (high - low) / each <= 4) ?? 1200;
  const [first, last] = [Math.floor(low / step), Math.ceil(high / step)];
  return axisOf(Array.from({ length: last - first + 1 }, (_, at) => (first + at) * step));
}

const axisOf = (ticks: number[]): ValueAxis => ({
  min: ticks[0] ?? 0,
  max: ticks.at(-1) ?? 1,
  ticks,
});

/** The axis beside the points, with some room above and below them. */
export function recordAxis(points: readonly RecordChartPoint[], metric: RecordMetric): ValueAxis {
  const [low, high] = rangeOf(points.map(({ y }) => y));
  const span = high - low;
  const least = metric === 'wkg' ? 0.1 : 1;
  const margin = span > 0 ? span * 0.15 : Math.max(high * 0.05, least);
  return metricAxis(Math.max(0, low - margin), high + margin, metric);
}

/** The places of the best three points, the best first; of equal ones the older. */
export const bestThree = (points: readonly RecordChartPoint[], metric: RecordMetric): number[] =>
  metric === 'heart_rate'
    ? []
    : points
        .map(({ y }, at) => ({ y, at }))
        .sort((one, other) => (metric === 'pace' ? one.y - other.y : other.y - one.y))
        .slice(0, 3)
        .map(({ at }) => at);

/** The dates that stand below the first, the middle and the last point, by their places. */
export function dateLabels(points: readonly RecordChartPoint[]): Map<number, string> {
  const times = points.map(({ day }) => chartTime(day));
  // Old ones may all be of one year, which isn't plain either.
  const dateText = isOverYear([...times, Date.now()])
    ? (at: number) => formatTimestampMonth(times[at] ?? Number.NaN)
    : (at: number) => shortDayText(points[at]?.day ?? '');
  const last = points.length - 1;
  return new Map([0, Math.floor(last / 2), last].map((at) => [at, dateText(at)]));
}
