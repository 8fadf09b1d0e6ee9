import { isRecord } from '#/backend/api/readers';
import { positiveNumber } from '#/workout-model/numbers';
import type { Stream } from '#/workout-model/streams/points';
import { elevationGainPeaks } from './elevationGain';
import { withObservedPeakMaxima } from './observedPeaks';
import { MEASURED_BY_PEAK, peakReadingOf } from './readings';
import { clockOffset, inTime, runsOf, slotsOf, type TimeSlots } from './timeSlots';
import {
  PEAK_TYPES,
  type PeakMap,
  type PeakType,
  type WorkoutPeakEntry,
  type WorkoutPeaks,
} from './types';

/** Seconds. */
export const PEAK_DURATIONS_SEC = [
  ...[1, 5, 10, 12, 15, 20, 30, 60, 120, 180, 300, 360, 600, 720, 900],
  ...[1200, 1800, 2400, 3600, 5400, 7200, 10_800],
];

/** Sums of the same readings differ by less when they are added in another order. */
const SAME = 1e-9;

interface Window {
  mean: number;
  start: number;
}

/** Of windows as long as whole seconds, in a run with a value for each second. */
function bestWholeWindow(sums: Float64Array, count: number, first: number, length: number) {
  let most = Number.NEGATIVE_INFINITY;
  let at = 0;
  for (let from = 0; from + length <= count; from += 1) {
    const sum = (sums[from + length] as number) - (sums[from] as number);
    if (sum > most + SAME) [most, at] = [sum, from];
  }
  return { mean: most / length, start: first + at };
}

/**
 * Of windows that begin with a slot or end with one. Both ends only ever move forward, along the same
 * running sums.
 */
function bestWindow(
  { times, durations, values }: TimeSlots,
  sums: Float64Array,
  [first, last]: readonly [number, number],
  length: number,
): Window {
  const begin = times[first] as number;
  const end = (times[last] as number) + (durations[last] as number);
  const reached = (slot: number, time: number) =>
    (sums[slot - first] as number) +
    (values[slot] as number) * Math.min(durations[slot] as number, time - (times[slot] as number));
  const best = { mean: Number.NEGATIVE_INFINITY, start: begin };
  const offer = (sum: number, start: number) => {
    if (sum / length > best.mean + SAME) [best.mean, best.start] = [sum / length, start];
  };
  let [ahead, behind] = [first, first];
  for (let slot = first; slot <= last; slot += 1) {
    const from = times[slot] as number;
    if (from + length <= end + SAME) {
      while (ahead < last && (times[ahead + 1] as number) <= from + length) ahead += 1;
      offer(reached(ahead, from + length) - (sums[slot - first] as number), from);
    }
    const start = from + (durations[slot] as number) - length;
    if (start >= begin - SAME) {
      while (behind < last && (times[behind + 1] as number) <= start) behind += 1;
      offer((sums[slot - first + 1] as number) - reached(behind, start), start);
    }
  }
  return best;
}

/** The best window of each length that some run of values is long enough for. */
function bestWindows(slots: TimeSlots): Map<number, Window> {
  const best = new Map<number, Window>();
  const { times, durations, values } = slots;
  for (const [first, last] of runsOf(slots)) {
    const count = last - first + 1;
    const sums = new Float64Array(count + 1);
    let everySecond = durations[last] === 1;
    for (let at = 0; at < count; at += 1) {
      const slot = first + at;
      sums[at + 1] = (sums[at] as number) + (values[slot] as number) * (durations[slot] as number);
      if (slot < last && (times[slot + 1] as number) - (times[slot] as number) !== 1) {
        everySecond = false;
      }
    }
    const begin = times[first] as number;
    const span = (times[last] as number) + (durations[last] as number) - begin;
    for (const length of PEAK_DURATIONS_SEC) {
      if (length > span + SAME) break;
      const window = everySecond
        ? bestWholeWindow(sums, count, begin, length)
        : bestWindow(slots, sums, [first, last], length);
      if (window.mean > (best.get(length)?.mean ?? Number.NEGATIVE_INFINITY) + SAME) {
        best.set(length, window);
      }
    }
  }
  return best;
}

/** The time of the last slot that a window reaches into. */
function lastTimeBefore(times: Float64Array, end: number): number {
  let [low, high] = [0, times.length];
  while (low < high) {
    const middle = (low + high) >>> 1;
    if ((times[middle] as number) < end - SAME) low = middle + 1;
    else high = middle;
  }
  return times[Math.max(0, low - 1)] as number;
}

function durationPeaks(points: Stream, type: PeakType, offset: number): PeakMap {
  const slots = slotsOf(points, MEASURED_BY_PEAK[type]);
  const entries = [...bestWindows(slots)].map(([interval, { mean, start }]) => {
    const end = lastTimeBefore(slots.times, start + interval);
    const entry: WorkoutPeakEntry = {
      interval,
      value: mean,
      label: `${interval}s`,
      begin: offset + start,
      end: offset + end,
    };
    return [interval, entry];
  });
  return Object.fromEntries(entries);
}

/**
 * The best means of these samples; with a list of types only theirs, else those of all, and the most
 * metres climbed.
 */
export function selectedWorkoutPeaks(points: Stream, types?: readonly PeakType[]): WorkoutPeaks {
  const ordered = inTime(points);
  const offset = clockOffset(ordered);
  const maxima = withObservedPeakMaxima({}, points);
  const peaks: WorkoutPeaks = {};
  for (const type of types ?? PEAK_TYPES) {
    peaks[type] = { ...maxima[type], ...durationPeaks(ordered, type, offset) };
  }
  return types ? peaks : { ...peaks, eg_peak: elevationGainPeaks(points) };
}

const hasDurations = (map: unknown): boolean =>
  isRecord(map) &&
  Object.values(map).some(
    (entry) =>
      isRecord(entry) &&
      positiveNumber(entry.interval) !== null &&
      positiveNumber(entry.value) !== null,
  );

/** The server's peaks, with those that it left empty worked out from the samples. */
export function withAvailableWorkoutPeaks(peaks: WorkoutPeaks, points: Stream): WorkoutPeaks {
  const result = withObservedPeakMaxima(peaks, points);
  const missing = PEAK_TYPES.filter(
    (type) =>
      !hasDurations(peaks[type]) &&
      points.some((point) => peakReadingOf(point, MEASURED_BY_PEAK[type]) > 0),
  );
  if (missing.length === 0) return result;
  const own = selectedWorkoutPeaks(points, missing);
  for (const type of missing) result[type] = { ...result[type], ...own[type] };
  return result;
}
