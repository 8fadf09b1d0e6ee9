import type { PeakRecord } from '#/backend/types';
import { type RecordMetric, recordValue } from './query/values';

const figureOf = (record: PeakRecord, metric: RecordMetric): number =>
  recordValue(record, metric) ?? 0;

const isBetter = (one: number, other: number, metric: RecordMetric): boolean =>
  metric === 'pace' ? one < other : one > other;

/** Of equal ones the first. */
export function bestRecord(
  records: readonly PeakRecord[],
  metric: RecordMetric,
): PeakRecord | undefined {
  let best = records[0];
  for (const record of records) {
    if (best && isBetter(figureOf(record, metric), figureOf(best, metric), metric)) best = record;
  }
  return best;
}

/** The place of each record by its id; equal ones share a place, and the next one comes after all. */
export function recordPlaces(
  records: readonly PeakRecord[],
  metric: RecordMetric,
): Map<number, number> {
  const values = records
    .map((record) => ({ id: record.id, value: figureOf(record, metric) }))
    .sort((one, other) => (metric === 'pace' ? 1 : -1) * (one.value - other.value));
  const places = new Map<number, number>();
  let place = 0;
  values.forEach(({ id, value }, at) => {
    if (value !== values[at - 1]?.value) place = at + 1;
    places.set(id, place);
  });
  return places;
}
