import type { PeakRecord } from '#/backend/types';
import { chartDay, chartTime } from '#/charts/render/kit/days';
import { serverNumber } from '#/workout-model/numbers';
import type { PowerUnit } from '../query/historyQuery';
import type { RecordCategory } from '../query/peakOptions';
import { recordMetric, recordValue } from '../query/values';

/** One record on the chart. */
export interface PeakTrendPoint {
  /** The record's day as charts count it; the time of day only keeps records of one day in order. */
  x: number;
  /** Watts, watts per kilogram, beats per minute or seconds per kilometre. */
  y: number;
  recordId: number;
  athleteId: number;
  athleteName: string;
  color: string;
  workoutId: number | null;
  workoutTitle: string | null;
  workoutDay: string;
}

export interface PeakTrendSeries {
  athleteId: number;
  athleteName: string;
  color: string;
  /** Earliest first. */
  points: PeakTrendPoint[];
}

type TrendOwner = Omit<PeakTrendSeries, 'points'>;

/** Apart enough to tell twenty athletes from each other. */
export const COACH_ATHLETE_COLORS = [
  ...['#4A90D9', '#7C3AED', '#3CC67D', '#F5B740', '#EA4782'],
  ...['#29D4C6', '#a78bfa', '#f97316', '#16a34a', '#6366f1'],
  ...['#0ea5e9', '#db2777', '#84cc16', '#eab308', '#64748b'],
  ...['#14b8a6', '#c026d3', '#ef4444', '#22c55e', '#8b5cf6'],
] as const;

export const athleteTrendColor = (_athleteId: number, position: number): string =>
  COACH_ATHLETE_COLORS[position % COACH_ATHLETE_COLORS.length] ?? COACH_ATHLETE_COLORS[0];

/** Records without the weight of their day have only watts. */
export function recordMetricValue(
  record: PeakRecord,
  metricType: PowerUnit,
  allowWkg: boolean,
): number {
  const perKilogram = metricType === 'wkg' && allowWkg ? serverNumber(record.wkg) : null;
  return perKilogram || (serverNumber(record.value) ?? 0);
}

const CLOCK = /^.{10}[T ](\d\d):(\d\d)(?::(\d\d))?/;

/** The day stays the server's in every time zone. */
function recordTime(date: unknown): number {
  const day = chartTime(date);
  if (String(date).length <= 10) return day;
  const [, hours = 0, minutes = 0, seconds = 0] = CLOCK.exec(String(date)) ?? [];
  return day + ((Number(hours) * 60 + Number(minutes)) * 60 + Number(seconds)) * 1000;
}

export function mapRecordsToSeriesPoints(
  records: readonly PeakRecord[],
  metricType: PowerUnit,
  allowWkg: boolean,
  { athleteId, athleteName, color }: TrendOwner,
): PeakTrendPoint[] {
  return records
    .map((record) => ({
      x: recordTime(record.record_date),
      y: recordMetricValue(record, metricType, allowWkg),
      recordId: record.id,
      athleteId,
      athleteName,
      color,
      workoutId: record.workout?.id ?? record.workout_id ?? null,
      workoutTitle: record.workout?.title ?? null,
      workoutDay: record.workout?.workout_day ?? record.record_date ?? '',
    }))
    .filter(({ x, y }) => x && y)
    .sort((a, b) => a.x - b.x);
}

/** The records that have a value in the chosen unit: without a weight there is none per kilogram. */
export const peakTrendPoints = (
  records: readonly PeakRecord[],
  { category, metricType }: { category: RecordCategory; metricType: PowerUnit },
  owner: TrendOwner,
): PeakTrendPoint[] =>
  mapRecordsToSeriesPoints(
    records.filter((record) => recordValue(record, recordMetric(category, metricType)) !== null),
    metricType,
    category === 'power',
    owner,
  );

/** The day of a point, such as 2025-03-20. */
export const peakCalendarDayKey = chartDay;

/** The points from one day to another; all of them where one of the days is missing. */
export function clipPointsToIsoRange<Point extends { x: number }>(
  points: readonly Point[],
  start?: string | null,
  end?: string | null,
): readonly Point[] {
  const [first, last] = [start, end].map((day) => chartDay(chartTime(day)));
  if (!first || !last) return points;
  return points.filter(({ x }) => {
    const day = chartDay(x);
    return day >= first && day <= last;
  });
}

export const isLowerBetter = (category: RecordCategory): boolean => category === 'pace';

/** The best ones, in the order of their days. */
export function selectTopPeakPoints(
  points: readonly PeakTrendPoint[],
  category: RecordCategory,
  count = 10,
): PeakTrendPoint[] {
  const sign = isLowerBetter(category) ? 1 : -1;
  return [...points]
    .sort((a, b) => sign * (a.y - b.y) || b.x - a.x)
    .slice(0, count)
    .sort((a, b) => a.x - b.x || a.recordId - b.recordId);
}

/** What the athlete of a point did on its day, the highest value first. */
export function collectSameDayPointsForAthlete(
  series: readonly PeakTrendSeries[],
  visibleIds: ReadonlySet<number>,
  point: PeakTrendPoint,
): PeakTrendPoint[] {
  const day = peakCalendarDayKey(point.x);
  const own = series.find(
    ({ athleteId }) => athleteId === point.athleteId && visibleIds.has(athleteId),
  );
  const found = day ? own?.points.filter(({ x }) => peakCalendarDayKey(x) === day) : undefined;
  return found?.length ? found.sort((a, b) => b.y - a.y || a.recordId - b.recordId) : [point];
}

export const indexOfPeakPoint = (
  points: readonly PeakTrendPoint[],
  athleteId: number,
  recordId: number,
): number =>
  points.findIndex((point) => point.athleteId === athleteId && point.recordId === recordId);

/** The first of the best ones. */
export const bestPeakPoint = (
  points: readonly PeakTrendPoint[],
  lowerIsBetter: boolean,
): PeakTrendPoint | undefined =>
  points.reduce<PeakTrendPoint | undefined>((best, point) => {
    const better = best && (lowerIsBetter ? point.y < best.y : point.y > best.y);
    return !best || better ? point : best;
  }, undefined);
