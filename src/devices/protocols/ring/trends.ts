/*
 * Works out what a ring's history says about the last days: points per day, single readings and
 * nights. `ringTrends` is the way in and keeps results per history and number of days, while
 * `computeTrends` does the work. It sorts the records by time of receipt, has them turned into
 * samples and nights, and condenses those by calendar day or by the hours asleep. `firstFrom` cuts
 * out spans of time and relies on samples in ascending order.
 */
import { RING_DAY, RING_MINUTE, ringClockTime, ringMidnight } from './clock';
import type { RingHistory } from './history';
import { type RingNight, ringNights } from './nights';
import {
  extremes,
  groupByDay,
  mean,
  type RingTrendPoint,
  type RingValue,
  type SampleKind,
  total,
  trendPoints,
} from './trendPoints';

export type { RingNight, RingTrendPoint };

/** What is measured while asleep, and the readings that it is taken from. */
const ASLEEP = {
  hrv: 'hrvDay',
  sleepPulse: 'pulse',
  sleepOxygen: 'oxygen',
  sleepTemperature: 'temperature',
} as const satisfies Record<string, SampleKind>;

type SleepSeries = keyof typeof ASLEEP;
type RingSeries = SampleKind | SleepSeries | 'sleep' | 'sleepEfficiency';

/** All times are of the ring's clock. Shared by all who ask: nobody changes it. */
export interface RingTrends {
  /** Midnight. */
  today: number;
  /** Midnight of the first day. */
  start: number;
  /**
   * Length of a day in the unit of the times, for stepping on from `start`.
   */
  day: number;
  /** One point a day. */
  series: Record<RingSeries, RingTrendPoint[]>;
  /** Each reading. */
  samples: Record<SampleKind, RingTrendPoint[]>;
  /** By their dates. */
  nights: Map<number, RingNight>;
  /**
   * A reading at the very end of the night is left out.
   */
  duringSleep(series: SleepSeries, night: RingNight): RingTrendPoint[];
  pulseToday: RingTrendPoint[];
}

const HOUR = 60 * RING_MINUTE;
/**
 * Held weakly by the history object, so results go when the history does. The inner map has one
 * result per number of days.
 */
const kept = new WeakMap<RingHistory, Map<number, { hour: number; trends: RingTrends }>>();

/** What a ring has measured over some days. It is worked out once an hour, however many ask. */
export function ringTrends(
  history: RingHistory | null,
  now: number = ringClockTime(),
  days = 7,
): RingTrends {
  // Null can't be a key of a `WeakMap`.
  if (!history) return computeTrends(null, now, days);
  // Clock hours, not sixty minutes since the last result: one from 15:59 is replaced at 16:00.
  const hour = Math.floor(now / HOUR);
  const known = kept.get(history) ?? new Map<number, { hour: number; trends: RingTrends }>();
  kept.set(history, known);
  const last = known.get(days);
  // Only the object's identity is compared, so changed records need a new history object to show
  // before the hour is over.
  if (last?.hour === hour) return last.trends;
  const trends = computeTrends(history, now, days);
  known.set(days, { hour, trends });
  return trends;
}

function computeTrends(history: RingHistory | null, now: number, days: number): RingTrends {
  const today = ringMidnight(now);
  // Today is one of the days: seven days begin six days back.
  const start = today - (days - 1) * RING_DAY;
  // Copied because sorting works in place. Oldest come first, so that in `trendPoints` the latest
  // receipt wins.
  const records = [...(history?.records ?? [])].sort((first, second) =>
    first.receivedAt < second.receivedAt ? -1 : Number(first.receivedAt > second.receivedAt),
  );
  // The first night began on the evening before.
  const samples = trendPoints(records, start - RING_DAY, now);
  const nights = ringNights(records, start, today);

  const duringSleep: RingTrends['duringSleep'] = (series, night) => {
    const points = samples[ASLEEP[series]];
    return points.slice(firstFrom(points, night.start), firstFrom(points, night.end));
  };
  // Samples reach back one day further than the series, hence the filter. Days without readings
  // get no point, so `value` never sees an empty group.
  const daily = (kind: SampleKind, value: (points: RingTrendPoint[]) => RingValue) =>
    [...groupByDay(samples[kind])]
      .filter(([day]) => day >= start)
      .map(([time, points]) => ({ time, ...value(points) }));
  const nightly = [...nights.values()].sort((first, second) => first.date - second.date);
  // Nights without readings are left out, where `mean` would give NaN.
  const asleep = (series: SleepSeries, value: (points: RingTrendPoint[]) => RingValue) =>
    nightly.flatMap((night) => {
      const points = duringSleep(series, night);
      return points.length > 0 ? [{ time: night.date, ...value(points) }] : [];
    });

  return {
    today,
    start,
    day: RING_DAY,
    samples,
    nights,
    duringSleep,
    pulseToday: samples.pulse.slice(firstFrom(samples.pulse, today)),
    series: {
      pulse: daily('pulse', mean),
      hrvDay: daily('hrvDay', mean),
      stress: daily('stress', mean),
      temperature: daily('temperature', mean),
      steps: daily('steps', total),
      distance: daily('distance', total),
      calories: daily('calories', total),
      oxygen: daily('oxygen', extremes),
      sleep: nightly.map(({ date, minutes }) => ({ time: date, value: minutes })),
      sleepEfficiency: nightly.map(({ date, minutes, start: from, end }) => ({
        time: date,
        value: (100 * minutes) / ((end - from) / RING_MINUTE),
      })),
      hrv: asleep('hrv', mean),
      sleepPulse: asleep('sleepPulse', mean),
      sleepOxygen: asleep('sleepOxygen', extremes),
      sleepTemperature: asleep('sleepTemperature', extremes),
    },
  };
}

/** Where the points from a time on begin. */
function firstFrom(points: readonly RingTrendPoint[], time: number): number {
  // Points before `low` are earlier than `time`, those from `high` on are not. If all are earlier,
  // the result is the length and a slice from there is empty.
  let low = 0;
  let high = points.length;
  while (low < high) {
    const middle = (low + high) >> 1;
    if ((points[middle]?.time ?? 0) < time) low = middle + 1;
    else high = middle;
  }
  return low;
}
