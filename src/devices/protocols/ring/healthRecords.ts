import { deviceTimezone } from '#/platform/device';
import { takeTurns } from '#/platform/turns';
import { RING_DAY, RING_MINUTE, ringClockTime, ringMidnight } from './clock';
import { HEALTH_SERIES, HEALTH_SLEEP, type Observation } from './healthSeries';
import {
  anchorDayOf,
  dataOf,
  isSnapshot,
  kindOf,
  RING_HISTORY_DAYS,
  type RingHistory,
  type RingHistoryRecord,
} from './history';
import type { SleepStage } from './sleep';
import { readElsewhereUntil } from './timeZones';
import type { SampleKind } from './trendPoints';
import { type RingNight, type RingTrendPoint, ringTrends } from './trends';

/** One reading or one night, as the server takes it. */
export interface RingHealthRecord {
  schema_version: 1;
  /** The same reading has the same one whenever it is sent. */
  external_id: string;
  record_type: 'measurement' | 'sleep';
  timezone: string;
  started_at: string;
  ended_at: string;
  /** When the ring last told of that day. */
  source_updated_at: string;
  metadata: { adapter_version: 1; timezone_origin: 'phone_at_read' };
  observations: Observation[];
  sleep_stages?: { stage: SleepStage; started_at: string; ended_at: string }[];
}

const QUARTER = 15 * RING_MINUTE;
const METADATA = { adapter_version: 1, timezone_origin: 'phone_at_read' } as const;
const SAMPLES = Object.keys(HEALTH_SERIES) as SampleKind[];

/** Made at a stretch, a month of them would hold up the screen. */
const PART = 500;

/**
 * Gives the real instants at which the phone's clock shows a full minute. Dates are slow to write,
 * and no time zone differs from another by less than a quarter of an hour.
 */
function createInstants(): (ringTime: number) => string {
  const quarters = new Map<number, { hour: string; minute: number }>();
  const startOf = (quarter: number) => {
    const clock = new Date(quarter * QUARTER);
    const instant = new Date(
      clock.getUTCFullYear(),
      clock.getUTCMonth(),
      clock.getUTCDate(),
      clock.getUTCHours(),
      clock.getUTCMinutes(),
    );
    return { hour: instant.toISOString().slice(0, 14), minute: instant.getUTCMinutes() };
  };
  return (ringTime) => {
    const quarter = Math.floor(ringTime / QUARTER);
    const start = quarters.get(quarter) ?? startOf(quarter);
    quarters.set(quarter, start);
    const minute = start.minute + Math.floor((ringTime - quarter * QUARTER) / RING_MINUTE);
    return `${start.hour}${minute < 10 ? '0' : ''}${minute}:00.000Z`;
  };
}

/** When each day of a kind was last read. */
function revisionsOf(records: readonly RingHistoryRecord[]): Map<string, Map<number, string>> {
  const revisions = new Map<string, Map<number, string>>();
  for (const record of records) {
    const kind = kindOf(record.key);
    const days = revisions.get(kind) ?? new Map<number, string>();
    revisions.set(kind, days);
    for (const day of daysOf(record)) {
      if (record.receivedAt > (days.get(day) ?? '')) days.set(day, record.receivedAt);
    }
  }
  return revisions;
}

/** The midnights of the days that a record tells of. */
function daysOf(record: RingHistoryRecord): number[] {
  if (!isSnapshot(record.key)) return [Date.parse(record.key.split(':')[1] ?? '')];
  const data = dataOf(record);
  if (!data || Array.isArray(data)) return [];
  const entries = 'nights' in data ? data.nights : 'samples' in data ? data.samples : [];
  const counts = new Set<number>();
  for (const entry of entries) if ('daysAgo' in entry) counts.add(entry.daysAgo);
  const anchor = Date.parse(anchorDayOf(record));
  return [...counts].map((daysAgo) => anchor - daysAgo * RING_DAY);
}

/** What the server should know of the last month, as far as it was read in the present time zone. */
export async function ringHealthRecords(history: RingHistory): Promise<RingHealthRecord[]> {
  const nextTurn = takeTurns();
  const timezone = deviceTimezone();
  const records = history.records.filter((record) => record.timezone === timezone);
  if (records.length === 0) return [];
  const here = records.length === history.records.length ? history : { ...history, records };
  const { samples, nights } = ringTrends(here, ringClockTime(), RING_HISTORY_DAYS);
  await nextTurn();
  // Sent again from here, earlier readings would move to wrong times.
  const after = readElsewhereUntil(history, timezone);
  const revisions = revisionsOf(records);
  const instantOf = createInstants();

  const revisionOf = (kind: string, time: number): string =>
    revisions.get(kind)?.get(ringMidnight(time)) ?? history.syncedAt;

  const measurement = (name: SampleKind, point: RingTrendPoint): RingHealthRecord => {
    const { kind, about, lastsMinutes, convert } = HEALTH_SERIES[name];
    const { time, value, high } = point;
    const started_at = instantOf(time);
    const observations = [{ ...about, value: convert ? convert(value) : value }];
    if (high !== undefined) observations.push({ ...about, value: high, aggregation: 'max' });
    return {
      schema_version: 1,
      external_id: `${name}:${time}`,
      record_type: 'measurement',
      timezone,
      started_at,
      ended_at: lastsMinutes ? instantOf(time + lastsMinutes * RING_MINUTE) : started_at,
      source_updated_at: revisionOf(kind, time),
      metadata: METADATA,
      observations,
    };
  };

  const sleep = ({ date, start, end, minutes, stages }: RingNight): RingHealthRecord => ({
    schema_version: 1,
    external_id: `sleep:${date}`,
    record_type: 'sleep',
    timezone,
    started_at: instantOf(start),
    ended_at: instantOf(end),
    source_updated_at: revisionOf('sleep', date),
    metadata: METADATA,
    observations: [{ ...HEALTH_SLEEP, value: minutes * 60 }],
    sleep_stages: stages.map((each) => ({
      stage: each.stage,
      started_at: instantOf(each.start),
      ended_at: instantOf(each.end),
    })),
  });

  const all: RingHealthRecord[] = [];
  for (const name of SAMPLES) {
    for (const point of samples[name]) {
      if (point.time <= after) continue;
      all.push(measurement(name, point));
      if (all.length % PART === 0) await nextTurn();
    }
  }
  for (const night of nights.values()) if (night.start > after) all.push(sleep(night));
  return all;
}
