/*
 * Turns lap records, whose fields and units differ between devices, into rows for a list and into
 * stretches of the recording. A lap is placed by the wall clock where its start is a Unix time,
 * else by adding up durations, else by the times it gives itself. Finding its samples follows the
 * same path and falls back to the times of its row. Laps are addressed by their position in the
 * list, and the neighbours matter: the next lap limits the end, and those before give the start.
 */
import { isRecord, listIn } from '#/backend/api/readers';
import { t } from '#/locale/translate';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import { normalizeRangeDistanceToMeters } from '#/workout-model/streams/distance';
import { isUnixTime, type Stream } from '#/workout-model/streams/points';
import {
  findStreamIndicesForUnixRange,
  type StreamIndexRange,
} from '#/workout-model/streams/ranges';
import { findStreamIndicesForModalItem, samplesBetween } from './modalItems';
import type { LapModalRow, LapRecord } from './types';

/** Wall-clock seconds. */
export interface UnixTimeRange {
  startUnix: number;
  /**
   * The last second that belongs to the range, not the first one after it.
   */
  endUnix: number;
}

/** Seconds from the start of the workout. */
export interface ElapsedTimeRange {
  startSec: number;
  endSec: number;
}

/** The first of these fields that holds a number. */
function lapField(lap: LapRecord | undefined, ...names: (keyof LapRecord)[]): number | null {
  // The order of the names is their precedence, so callers list the preferred field first.
  for (const name of names) {
    const value = serverNumber(lap?.[name]);
    if (value !== null) return value;
  }
  return null;
}

export const lapDurationSec = (lap: LapRecord): number | null =>
  lapField(lap, 'total_elapsed_time', 'elapsed_time', 'total_timer_time');

/** Laps come in metres or in kilometres; how long they took tells which. */
export const lapDistanceM = (lap: LapRecord): number | null =>
  normalizeRangeDistanceToMeters(lapField(lap, 'total_distance', 'distance'), lapDurationSec(lap));

const startOf = (lap: LapRecord | undefined) => lapField(lap, 'start_time');
const endOf = (lap: LapRecord) => lapField(lap, 'time_stamp');
const lengthOf = (lap: LapRecord) => positiveNumber(lapDurationSec(lap));

/** Some devices stamp a lap's end too early: it then ends when its duration has passed. */
function endByClock(lap: LapRecord, start: number): number | null {
  // With a duration of 100 seconds, a stamp 40 seconds after the start is passed over and the lap
  // ends at 100; one at 60 is kept. Without a duration, a stamp not before the start is enough.
  const [stamp, duration] = [endOf(lap), lengthOf(lap)];
  if (stamp !== null && stamp >= start + 0.5 * (duration ?? 0)) return stamp;
  return duration === null ? null : start + duration;
}

/**
 * Null when the lap has no Unix start or nothing tells its end. Callers take that as the sign to
 * place it in another way.
 */
export function lapUnixRange(laps: readonly LapRecord[], index: number): UnixTimeRange | null {
  const lap = laps[index];
  const startUnix = startOf(lap);
  if (!lap || !isUnixTime(startUnix)) return null;
  const end = endByClock(lap, startUnix);
  if (end === null) return null;
  const next = startOf(laps[index + 1]);
  // Ends a second before the next lap starts, so that neighbours don't share a sample. A next
  // start that isn't later says nothing and is ignored.
  const endUnix = next !== null && next > startUnix ? Math.min(end, next - 1) : end;
  // A next lap that starts less than a second later would put the end before the start.
  return endUnix < startUnix ? null : { startUnix, endUnix };
}

/** When the first lap began that knows. */
const workoutEpochSec = (laps: readonly LapRecord[]): number | null =>
  laps.map(startOf).find(isUnixTime) ?? null;

/** One lap after the other, where all up to this one have a duration. */
function segmentFromDurations(
  laps: readonly LapRecord[],
  index: number,
  total: number,
): ElapsedTimeRange | null {
  let [startSec, endSec] = [0, 0];
  for (const lap of laps.slice(0, index + 1)) {
    const duration = lengthOf(lap);
    // One unknown duration would shift this lap and those after it, so no guess is made.
    if (duration === null) return null;
    // Each lap starts where the one before ended: with 60 and 90 seconds, the second goes from 60
    // to 150.
    startSec = endSec;
    endSec += duration;
  }
  return { startSec, endSec: Math.min(endSec, total) };
}

function lapSegmentFromUnixTimestamps(
  lap: LapRecord,
  epoch: number,
  total: number,
): ElapsedTimeRange | null {
  const start = startOf(lap);
  if (!isUnixTime(start)) return null;
  const stamp = endOf(lap);
  // The later of the stamp and start plus duration wins. With neither, the end equals the start
  // and the result is null.
  const end = Math.max(
    isUnixTime(stamp) ? stamp - epoch : Number.NEGATIVE_INFINITY,
    start - epoch + (lengthOf(lap) ?? 0),
  );
  return end > start - epoch
    ? { startSec: Math.max(0, start - epoch), endSec: Math.min(end, total) }
    : null;
}

function segmentFromElapsed(lap: LapRecord, total: number): ElapsedTimeRange | null {
  const [startSec, end] = [startOf(lap), endOf(lap)];
  // A Unix time among them would mix two scales, so both have to be seconds of the workout.
  if (startSec === null || end === null || isUnixTime(startSec) || isUnixTime(end)) return null;
  return end > startSec ? { startSec, endSec: Math.min(end, total) } : null;
}

export function lapIndexToSegmentRange(
  laps: readonly LapRecord[],
  index: number,
  total: number,
): ElapsedTimeRange | null {
  const lap = laps[index];
  if (!lap) return null;
  const epoch = workoutEpochSec(laps);
  const clock = lapUnixRange(laps, index);
  if (clock && epoch !== null) {
    // The first known lap start counts as second 0; a lap stamped before it is held at 0.
    const since = (unix: number) => Math.max(0, unix - epoch);
    return { startSec: since(clock.startUnix), endSec: since(clock.endUnix) };
  }
  // Durations go first as they need no clock. The lap's own stamps are tried only when a duration
  // up to here is unknown.
  return (
    segmentFromDurations(laps, index, total) ??
    (epoch === null ? null : lapSegmentFromUnixTimestamps(lap, epoch, total)) ??
    segmentFromElapsed(lap, total)
  );
}

function lapRow(lap: LapRecord, position: number): LapModalRow {
  const start = serverNumber(lap.start_time ?? lap.timestamp ?? lap.begin);
  // Prefers the timer time, where lapDurationSec prefers the elapsed time.
  const duration = positiveNumber(lapField(lap, 'total_timer_time', 'total_elapsed_time'));
  const end =
    serverNumber(lap.time_stamp ?? lap.end ?? lap.end_time) ??
    (start !== null && duration !== null ? start + duration : null);
  // Fields that hold no readable number keep what was sent. Positions count from 0, and the title
  // adds the 1.
  return {
    ...lap,
    lap: lap.lap ?? position,
    start_time: start ?? lap.start_time,
    time_stamp: end ?? lap.time_stamp,
  };
}

/** What is no record counts as a lap that says nothing: the others keep their numbers. */
export const lapRecords = (laps: unknown): LapRecord[] =>
  (listIn(laps) ?? []).map((lap) => (isRecord(lap) ? lap : {}));

export const normalizeLapModalRows = (laps: unknown): LapModalRow[] => lapRecords(laps).map(lapRow);

export const lapTitle = ({ lap }: LapModalRow): string =>
  t('native.nea7c4f6abbb7', { p0: (serverNumber(lap) ?? 0) + 1 });

export function findStreamIndicesForLap(
  laps: readonly LapRecord[],
  index: number,
  points: Stream,
  total: number,
): StreamIndexRange | null {
  const lap = laps[index];
  if (!lap || points.length === 0) return null;
  const clock = lapUnixRange(laps, index);
  // One stamped sample is enough to search by the clock; otherwise the lap has to be turned into
  // seconds of the workout.
  if (clock && points.some(({ timestamp }) => isUnixTime(timestamp))) {
    return findStreamIndicesForUnixRange(points, clock.startUnix, clock.endUnix);
  }
  const segment = lapIndexToSegmentRange(laps, index, total);
  // The row's own times are used only if no segment could be made, not when the segment lies
  // outside the recording.
  return segment
    ? samplesBetween(points, segment.startSec, segment.endSec)
    : findStreamIndicesForModalItem(points, lapRow(lap, index));
}
