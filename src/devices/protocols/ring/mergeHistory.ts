import { RING_DAY, ringMidnight } from './clock';
import {
  anchorDayOf,
  dataOf,
  isSnapshot,
  RING_HISTORY_DAYS,
  type RingHistory,
  type RingHistoryRecord,
} from './history';
import { readElsewhereUntil } from './timeZones';

/** For so many days before the sync the ring's own packets are kept beside what was read of them. */
const PACKET_DAYS = 6;

/** Whether the record holds a reading: a ring that lost its memory reports days full of nothing. */
function hasReadings(record: RingHistoryRecord): boolean {
  const data = dataOf(record);
  if (!data) return false;
  if (Array.isArray(data)) {
    return data.some(({ steps, distance, calories }) => steps || distance || calories);
  }
  if ('heartRates' in data) return data.heartRates.some(Boolean);
  return 'values' in data ? data.values.some(Boolean) : true;
}

const dayOf = (record: RingHistoryRecord): number =>
  Date.parse(isSnapshot(record.key) ? anchorDayOf(record) : (record.key.split(':')[1] ?? ''));

/** Adds a fresh read to what is stored, and drops what has become too old. */
export function mergeRingHistory(stored: RingHistory | null, fresh: RingHistory): RingHistory {
  if (stored?.deviceId !== fresh.deviceId) return fresh;
  const records = new Map(stored.records.map((record) => [record.key, record]));
  const syncDay = ringMidnight(Date.parse(fresh.syncedAt));
  const cutoff = syncDay - RING_HISTORY_DAYS * RING_DAY;

  for (const record of fresh.records) {
    const known = records.get(record.key);
    if (known && !hasReadings(record)) continue;
    if (known && dataOf(known) && isSnapshot(record.key)) {
      const day = anchorDayOf(known);
      const archive = `${record.key}:archive:${day}`;
      if (day !== anchorDayOf(record) && !(dayOf(known) < cutoff) && !records.has(archive)) {
        records.set(archive, { ...known, key: archive, packets: [] });
      }
    }
    records.set(record.key, record);
  }

  for (const record of records.values()) {
    const day = dayOf(record);
    if (day < cutoff) records.delete(record.key);
    else if (day < syncDay - PACKET_DAYS * RING_DAY && record.packets.length > 0) {
      records.set(record.key, { ...record, packets: [] });
    }
  }
  const readElsewhere = readElsewhereUntil(stored, fresh.records[0]?.timezone);
  return {
    ...fresh,
    ...(readElsewhere > 0 && { readElsewhere }),
    deviceInfo: { ...stored.deviceInfo, ...fresh.deviceInfo },
    records: [...records.values()],
  };
}
