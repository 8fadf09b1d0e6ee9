import { sha256Hex } from '#/platform/hash';
import { takeTurns } from '#/platform/turns';
import { RING_DAY, ringMidnight } from './clock';
import type { RingHealthRecord } from './healthRecords';
import { RING_HISTORY_DAYS } from './history';

/** A digest of each day of a series, under a key such as "pulse:1715299200000". */
export type HealthDays = Record<string, string>;

const DIGEST = 16;
/** So many records are gathered at a stretch. */
const PART = 500;

const timeOf = ({ external_id }: RingHealthRecord): number => Number(external_id.split(':')[1]);

const dayKey = (record: RingHealthRecord): string =>
  `${record.external_id.split(':')[0]}:${ringMidnight(timeOf(record))}`;

/** Not when it was read: that changes each time. */
const contentOf = (record: RingHealthRecord): unknown => [
  timeOf(record),
  ...record.observations.map(({ value }) => value),
  ...(record.sleep_stages ?? []).map(({ stage, ended_at }) => stage + ended_at),
];

export async function digestDays(records: readonly RingHealthRecord[]): Promise<HealthDays> {
  const turn = takeTurns();
  const contents = new Map<string, unknown[]>();
  for (let at = 0; at < records.length; at += PART) {
    for (const record of records.slice(at, at + PART)) {
      const key = dayKey(record);
      const content = contents.get(key);
      if (content) content.push(contentOf(record));
      else contents.set(key, [contentOf(record)]);
    }
    await turn();
  }
  const days: HealthDays = {};
  for (const [key, content] of contents) {
    days[key] = sha256Hex(JSON.stringify(content)).slice(0, DIGEST);
    await turn();
  }
  return days;
}

/** The records of all days that are not as they were confirmed. */
export async function changedRecords(
  records: readonly RingHealthRecord[],
  confirmed: HealthDays,
): Promise<RingHealthRecord[]> {
  const days = await digestDays(records);
  return records.filter((record) => {
    const key = dayKey(record);
    return days[key] !== confirmed[key];
  });
}

/** Adds days, and forgets those that no history has any more. */
export function confirmDays(confirmed: HealthDays, days: HealthDays, now: number): HealthDays {
  const oldest = ringMidnight(now) - (RING_HISTORY_DAYS + 1) * RING_DAY;
  const all = Object.entries({ ...confirmed, ...days });
  return Object.fromEntries(all.filter(([key]) => Number(key.split(':')[1]) >= oldest));
}
