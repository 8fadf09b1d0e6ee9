import { addDays, daysBetween, serverDay } from '#/locale/serverDay';
import { roundTo } from '#/workout-model/numbers';
import { questionKeys } from '../checkinModel';
import { type MetricKey, metricKeys, typedReadings } from '../readings';
import type { DailyCheckinRecord, QuestionKey } from '../types';

export type TrendKey = MetricKey | QuestionKey;

/** In the order of the choice, by which equal ones are ranked too. */
export const CHECKIN_TREND_METRICS: readonly { key: TrendKey; unit: string }[] = [
  ...metricKeys.map((key) => ({ key, unit: typedReadings[key].unit })),
  ...questionKeys.map((key) => ({ key, unit: '/5' })),
];

const WEEK = 7;
const MONTH = 30;

export const isMeasured = (key: TrendKey): key is MetricKey => key in typedReadings;

function trendValue({ answers, biometrics, manual_metrics }: DailyCheckinRecord, key: TrendKey) {
  const value = isMeasured(key) ? (biometrics[key]?.value ?? manual_metrics[key]) : answers[key];
  return Number.isFinite(value) ? Number(value) : null;
}

/** One a day, the oldest first; the later of two in the list counts. */
export function trendEntries(records: readonly DailyCheckinRecord[]): DailyCheckinRecord[] {
  const dated = records.filter(({ local_date }) => serverDay(local_date) === local_date);
  const byDay = new Map(dated.map((record) => [record.local_date, record]));
  return [...byDay.values()].sort((one, other) => daysBetween(other.local_date, one.local_date));
}

/** The 30 days that end with the last entry, the newest first. */
export function lastMonth(records: readonly DailyCheckinRecord[]): DailyCheckinRecord[] {
  const entries = trendEntries(records).reverse();
  const first = addDays(entries[0]?.local_date ?? '', 1 - MONTH);
  return entries.filter(({ local_date }) => local_date >= first);
}

export interface TrendPoint {
  day: string;
  /** Days since the first one shown. */
  at: number;
  value: number;
}

function pointsOf(entries: readonly DailyCheckinRecord[], key: TrendKey, days: number) {
  const start = addDays(entries.at(-1)?.local_date ?? '', 1 - days);
  return entries.flatMap((record): TrendPoint[] => {
    const at = daysBetween(start, record.local_date);
    const value = trendValue(record, key);
    return at >= 0 && value !== null ? [{ day: record.local_date, at, value }] : [];
  });
}

export const availableMetrics = (entries: readonly DailyCheckinRecord[]) =>
  CHECKIN_TREND_METRICS.filter(({ key }) => entries.some((each) => trendValue(each, key) !== null));

/** The chosen metric, or the one with most values in the last week. */
export function shownMetric(entries: readonly DailyCheckinRecord[], chosen?: TrendKey) {
  const available = availableMetrics(entries);
  const count = ({ key }: { key: TrendKey }) => pointsOf(entries, key, WEEK).length;
  return (
    available.find(({ key }) => key === chosen) ??
    available.reduce<(typeof available)[number] | undefined>(
      (best, metric) => (best && count(best) >= count(metric) ? best : metric),
      undefined,
    )
  );
}

export interface Trend {
  key: TrendKey;
  points: TrendPoint[];
  /** The days shown, by their number and by their ends. */
  days: number;
  first: string;
  last: string;
  low: number;
  high: number;
}

export function trendOf(
  entries: readonly DailyCheckinRecord[],
  key: TrendKey,
  expanded: boolean,
): Trend {
  const days = expanded ? MONTH : WEEK;
  const last = entries.at(-1)?.local_date ?? '';
  const points = pointsOf(entries, key, days);
  const values = points.map(({ value }) => value);
  const [low, high] = !isMeasured(key)
    ? [1, 5]
    : values.length === 0
      ? [0, 1]
      : [Math.max(0, Math.floor(Math.min(...values) - 2)), Math.ceil(Math.max(...values) + 2)];
  return { key, points, days, first: addDays(last, 1 - days), last, low, high };
}

/** Neighbouring days together: a missing day is a gap. */
export function stretches(points: readonly TrendPoint[]): TrendPoint[][] {
  const parts: TrendPoint[][] = [];
  for (const point of points) {
    const part = parts.at(-1);
    if (part && point.at - (part.at(-1)?.at ?? 0) <= 1) part.push(point);
    else parts.push([point]);
  }
  return parts;
}

/** With one decimal at most. */
export const numberLabel = (value: number): string => String(roundTo(value, 1));
