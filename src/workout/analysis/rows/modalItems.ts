import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import { isUnixTime, type Stream } from '#/workout-model/streams/points';
import {
  findStreamIndicesForRange,
  findStreamIndicesForUnixRange,
  type StreamIndexRange,
} from '#/workout-model/streams/ranges';
import type { LapRecord, PeakModalRow } from './types';

/** What rows of laps and of peaks may say of their times. */
export interface ModalItem
  extends LapRecord,
    Pick<Partial<PeakModalRow>, 'interval' | 'label' | 'title'> {}

/** The samples between two times of the workout; none where the recording has nothing there. */
export function samplesBetween(points: Stream, start: number, end: number) {
  const [first, last] = [points[0], points.at(-1)];
  if (!first || !last || start > last.timeSeconds || end < first.timeSeconds) return null;
  return findStreamIndicesForRange(points, start, end);
}

/** From when to when a row goes, on the clock or in seconds from the start, as it says itself. */
export function unixRangeFromModalItem(row: ModalItem) {
  const start = serverNumber(row.start_time ?? row.begin ?? row.timestamp);
  const end = serverNumber(row.time_stamp ?? row.end ?? row.end_time);
  const anchor = start ?? end;
  if (anchor === null) return null;
  const duration = positiveNumber(
    serverNumber(row.total_timer_time) ?? serverNumber(row.total_elapsed_time),
  );
  const interval = positiveNumber(row.interval);
  // A peak of five seconds has five samples, the last of them four seconds after the first.
  const other = end ?? anchor + (duration ?? (interval === null ? 0 : interval - 1));
  return { startUnix: Math.min(anchor, other), endUnix: Math.max(anchor, other) };
}

export function findStreamIndicesForModalItem(
  points: Stream,
  item: ModalItem,
): StreamIndexRange | null {
  const times = unixRangeFromModalItem(item);
  if (!times || points.length === 0) return null;
  const { startUnix, endUnix } = times;
  return isUnixTime(endUnix)
    ? findStreamIndicesForUnixRange(points, startUnix, endUnix)
    : samplesBetween(points, startUnix, endUnix);
}

export const canHighlightModalItem = (points: Stream, item: ModalItem): boolean =>
  findStreamIndicesForModalItem(points, item) !== null;
