import { isUnixTime, type Stream } from '#/workout-model/streams/points';
import { type Measured, peakReadingOf } from './readings';

/**
 * What was measured, as stretches of time that each have one value. A run is a number of them without
 * any hole in between: only there a mean over time can be told.
 */
export interface TimeSlots {
  /** Seconds. */
  times: Float64Array;
  durations: Float64Array;
  /** NaN where nothing was measured. */
  values: Float64Array;
}

/** Devices stamp samples a little early or late. */
const JITTER = 0.001;

/**
 * A sample without a duration lasts a second, or until the next one if that isn't much later. One with a
 * duration still lasts until the next where the clock is only a little late.
 */
function durationOf(own: number | undefined, untilNext: number): number {
  const known = own !== undefined && own > 0 && Number.isFinite(own);
  if (untilNext < (known ? 1.05 * own : 2)) return untilNext;
  return known ? own : 1;
}

/** In the order of time, without samples that have none. */
export function inTime(points: Stream): Stream {
  let latest = Number.NEGATIVE_INFINITY;
  const ordered = points.every(({ timeSeconds }) => {
    const follows = Number.isFinite(timeSeconds) && timeSeconds >= latest;
    latest = timeSeconds;
    return follows;
  });
  if (ordered) return points;
  return points
    .filter(({ timeSeconds }) => Number.isFinite(timeSeconds))
    .sort((a, b) => a.timeSeconds - b.timeSeconds);
}

/** From seconds of the workout to the wall clock, where the samples know it. */
export function clockOffset(points: Stream): number {
  const stamped = points.find(({ timestamp }) => isUnixTime(timestamp));
  return stamped ? (stamped.timestamp ?? 0) - stamped.timeSeconds : 0;
}

/** Of samples in the order of time; several of one moment count with their mean. */
export function slotsOf(points: Stream, metric: Measured): TimeSlots {
  const times = new Float64Array(points.length);
  const durations = new Float64Array(points.length);
  const values = new Float64Array(points.length);
  let slots = 0;
  for (let at = 0; at < points.length; slots += 1) {
    const first = points[at] as Stream[number];
    let [sum, count] = [0, 0];
    let point: Stream[number] | undefined = first;
    while (point?.timeSeconds === first.timeSeconds) {
      const reading = peakReadingOf(point, metric);
      if (reading >= 0) {
        sum += reading;
        count += 1;
      }
      at += 1;
      point = points[at];
    }
    times[slots] = first.timeSeconds;
    values[slots] = count > 0 ? sum / count : Number.NaN;
    const untilNext = point ? point.timeSeconds - first.timeSeconds : Number.POSITIVE_INFINITY;
    durations[slots] = durationOf(first.durationSeconds, untilNext);
  }
  return {
    times: times.subarray(0, slots),
    durations: durations.subarray(0, slots),
    values: values.subarray(0, slots),
  };
}

/** The first and the last slot of each unbroken run of values. */
export function* runsOf({ times, durations, values }: TimeSlots): Generator<[number, number]> {
  let first = -1;
  for (let at = 0; at < values.length; at += 1) {
    if (Number.isNaN(values[at])) continue;
    if (first < 0) first = at;
    const end = (times[at] as number) + (durations[at] as number);
    const next = times[at + 1] ?? Number.POSITIVE_INFINITY;
    if (next - end < JITTER && !Number.isNaN(values[at + 1])) continue;
    yield [first, at];
    first = -1;
  }
}
