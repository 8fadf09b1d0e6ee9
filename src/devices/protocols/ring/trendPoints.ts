/*
 * Turns stored ring records into time-ordered points per kind of measurement, and offers the sums,
 * means and extremes that condense such points. `trendPoints` hands the records to `addRecord`,
 * which picks a reader by the shape of the data. The readers share no state: they report day,
 * minute and value to the `add` callback, which alone checks the time and stores the point.
 * Records must come oldest first, since a later point replaces an earlier one of the same minute.
 */
import type { SportDetail } from './activity';
import { DAY_MINUTES, RING_DAY, RING_MINUTE, ringMidnight } from './clock';
import { HEART_RATE_MINUTES } from './heartRate';
import { anchorDayOf, dataOf, kindOf, type RingHistoryRecord } from './history';
import type { HrvLog } from './hrv';
import { SPO2_SLOT_MINUTES } from './oxygen';

export interface RingTrendPoint {
  /** Ring-clock time. */
  time: number;
  value: number;
  /** The highest value where `value` is the lowest one. */
  high?: number;
}

const SAMPLE_KINDS = [
  'pulse',
  'hrvDay',
  'steps',
  'distance',
  'calories',
  'stress',
  'oxygen',
  'temperature',
] as const;

export type SampleKind = (typeof SAMPLE_KINDS)[number];

const ACTIVITY_MINUTES = 15;

/** A point of a day; minutes that the day doesn't have are left out. */
type Add = (kind: SampleKind, day: number, minute: number, value: number, high?: number) => void;

/**
 * Zero and everything from `none` up mean that nothing was measured. With `none` at 101, a value
 * of 100 still counts.
 */
const isReading = (value: unknown, none = 255): value is number =>
  typeof value === 'number' && value > 0 && value < none;

/** NaN unless the calendar has the day. */
function dayOfDetail({ year, month, day }: SportDetail): number {
  const time = new Date(Date.UTC(year, month - 1, day));
  // The calendar counts on where a month has no such day.
  const exists = time.getUTCMonth() === month - 1 && time.getUTCDate() === day;
  // NaN fails the range check in `add`, so such an entry vanishes: 31 April would otherwise count
  // as 1 May.
  return exists ? time.getTime() : Number.NaN;
}

function addActivity(details: readonly SportDetail[], keyDay: number, add: Add): void {
  for (const [at, detail] of details.entries()) {
    const day = detail.year ? dayOfDetail(detail) : keyDay;
    // Without an index of its own, an entry stands at its place in the list. Index 30 gives minute
    // 450, which is 07:30.
    const minute = (detail.timeIndex ?? at) * ACTIVITY_MINUTES;
    const sums = {
      steps: detail.steps,
      distance: detail.distance / 1000,
      calories: detail.calories,
    };
    for (const [kind, value] of Object.entries(sums)) {
      // Zero is a true sum here, unlike in `isReading`; NaN from a missing field fails the
      // comparison.
      if (value >= 0) add(kind as SampleKind, day, minute, value);
    }
  }
}

function addVariability({ values, slots, range, encoding }: HrvLog, day: number, add: Add): void {
  // Put this way round, the test also stops a NaN range.
  if (!(range > 0)) return;
  // In 16-bit logs 255 is an ordinary value.
  const none = encoding === 'uint16-le' ? 0xffff : 0xff;
  for (const [at, value] of values.entries()) {
    if (isReading(value, none)) add('hrvDay', day, (slots?.[at] ?? at) * range, value);
  }
}

type Sampled = Extract<ReturnType<typeof dataOf>, { samples: unknown }>;

function addSamples(data: Sampled, keyDay: number, anchor: number, add: Add): void {
  for (const sample of data.samples) {
    if ('spo2Min' in sample) {
      const { spo2Min: low, spo2Max: high, daysAgo, slot } = sample;
      // Drops impossible pairs, such as a lowest value of 98 with a highest of 97.
      if (low <= 0 || low > high || high > 100) continue;
      add('oxygen', anchor - daysAgo * RING_DAY, slot * SPO2_SLOT_MINUTES, low, high);
    } else if ('celsius' in sample) {
      const { celsius, daysAgo, slot, intervalMinutes } = sample;
      if (!isReading(celsius)) continue;
      add('temperature', anchor - daysAgo * RING_DAY, slot * intervalMinutes, celsius);
    } else if ('intervalMinutes' in data && isReading(sample.value, 101)) {
      add('stress', keyDay, sample.slot * data.intervalMinutes, sample.value);
    }
  }
}

function addRecord(record: RingHistoryRecord, add: Add): void {
  const data = dataOf(record);
  if (!data) return;
  // For a key like `spo2:archive:2024-05-09` this is NaN, which does no harm: oxygen and
  // temperature count from the anchor day instead.
  const keyDay = Date.parse(record.key.split(':')[1] ?? '');
  // Arrays must be caught first, because `'values' in data` is true for them too: they inherit a
  // method of that name.
  if (Array.isArray(data)) addActivity(data, keyDay, add);
  else if ('heartRates' in data) {
    for (const [slot, value] of data.heartRates.entries()) {
      if (isReading(value)) add('pulse', keyDay, slot * HEART_RATE_MINUTES, value);
    }
  } else if ('values' in data) addVariability(data, keyDay, add);
  else if ('samples' in data) addSamples(data, keyDay, Date.parse(anchorDayOf(record)), add);
}

/** All readings of a time, in order. Where two records have the same moment, the later one counts. */
export function trendPoints(
  records: readonly RingHistoryRecord[],
  from: number,
  to: number,
): Record<SampleKind, RingTrendPoint[]> {
  const points = Object.fromEntries(
    SAMPLE_KINDS.map((kind) => [kind, new Map<number, RingTrendPoint>()]),
  ) as Record<SampleKind, Map<number, RingTrendPoint>>;
  const add: Add = (kind, day, minute, value, high) => {
    const time = day + minute * RING_MINUTE;
    // Written as a negated whole so that a NaN day or minute is refused as well.
    if (!(minute >= 0 && minute < DAY_MINUTES && time >= from && time <= to)) return;
    // Maps find small whole numbers far sooner than times.
    const place = (time - from) / RING_MINUTE;
    points[kind].set(place, high === undefined ? { time, value } : { time, value, high });
  };
  for (const record of records) if (kindOf(record.key) !== 'sleep') addRecord(record, add);
  // A replaced point keeps its old place in the map and records overlap, so only sorting gives the
  // order that binary searches need.
  return Object.fromEntries(
    SAMPLE_KINDS.map((kind) => [
      kind,
      [...points[kind].values()].sort((first, second) => first.time - second.time),
    ]),
  ) as Record<SampleKind, RingTrendPoint[]>;
}

export type RingValue = Omit<RingTrendPoint, 'time'>;

const sumOf = (points: readonly RingTrendPoint[]): number =>
  points.reduce((sum, { value }) => sum + value, 0);

export const total = (points: readonly RingTrendPoint[]): RingValue => ({ value: sumOf(points) });

/**
 * NaN for no points, so callers pass groups that have some.
 */
export const mean = (points: readonly RingTrendPoint[]): RingValue => ({
  value: sumOf(points) / points.length,
});

/**
 * A point without `high` counts with its `value`. The pairs 95 to 98 and 93 to 97 give 93 to 98.
 */
export const extremes = (points: readonly RingTrendPoint[]): RingValue => ({
  value: Math.min(...points.map(({ value }) => value)),
  high: Math.max(...points.map(({ value, high = value }) => high)),
});

/**
 * Points in order give days in order, and order within each day.
 */
export function groupByDay(points: readonly RingTrendPoint[]): Map<number, RingTrendPoint[]> {
  const days = new Map<number, RingTrendPoint[]>();
  for (const point of points) {
    const day = ringMidnight(point.time);
    const group = days.get(day);
    if (group) group.push(point);
    else days.set(day, [point]);
  }
  return days;
}
