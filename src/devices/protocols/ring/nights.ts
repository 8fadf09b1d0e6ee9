import { RING_DAY, RING_MINUTE } from './clock';
import { anchorDayOf, dataOf, type RingHistoryRecord } from './history';
import type { SleepNightRecord, SleepStage } from './sleep';
import { clockIn } from './timeZones';

export interface RingNight {
  /** Midnight of the night's day. */
  date: number;
  start: number;
  end: number;
  /** Asleep. */
  minutes: number;
  stages: { stage: SleepStage; start: number; end: number }[];
}

const endsNextDay = ({ sleepStartMin, sleepEndMin }: SleepNightRecord): boolean =>
  sleepEndMin < sleepStartMin;

/** The nights of a time by their dates. The latest record counts, and of its nights the longest. */
export function ringNights(
  records: readonly RingHistoryRecord[],
  from: number,
  to: number,
): Map<number, RingNight> {
  const nights = new Map<number, RingNight>();
  for (const record of records) {
    const data = dataOf(record);
    if (!data || !('nights' in data)) continue;
    const anchor = Date.parse(anchorDayOf(record));
    const late = data.nights.filter(endsNextDay);
    const readAt = late.length > 0 ? clockIn(record.timezone, Date.parse(record.receivedAt)) : 0;
    // No night is over before it ends: such a ring files nights under the day on which they end.
    const filesByEnd = late.some(
      ({ daysAgo, sleepEndMin }) =>
        anchor - (daysAgo - 1) * RING_DAY + sleepEndMin * RING_MINUTE > readAt,
    );
    const own = new Map<number, RingNight>();
    for (const each of data.nights) {
      const date = anchor - each.daysAgo * RING_DAY;
      if (!(date >= from && date <= to)) continue;
      const night = placeNight(
        each,
        date,
        filesByEnd && endsNextDay(each) ? date - RING_DAY : date,
      );
      if (night && night.minutes >= (own.get(date)?.minutes ?? 0)) own.set(date, night);
    }
    for (const [date, night] of own) nights.set(date, night);
  }
  return nights;
}

/** Null for a night without sleep or of an impossible length. */
function placeNight(record: SleepNightRecord, date: number, midnight: number): RingNight | null {
  const start = midnight + record.sleepStartMin * RING_MINUTE;
  const end = midnight + record.sleepEndMin * RING_MINUTE + (endsNextDay(record) ? RING_DAY : 0);
  if (!(end > start && end - start <= RING_DAY)) return null;
  const stages: RingNight['stages'] = [];
  let minutes = 0;
  let at = start;
  for (const { stage, durationMin } of record.stages) {
    const next = Math.min(end, at + durationMin * RING_MINUTE);
    if (!(next > at)) continue;
    stages.push({ stage, start: at, end: next });
    if (stage !== 'awake') minutes += (next - at) / RING_MINUTE;
    at = next;
  }
  return minutes > 0 ? { date, start, end, minutes, stages } : null;
}
