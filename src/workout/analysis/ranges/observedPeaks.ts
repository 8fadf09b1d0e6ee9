import { isRecord } from '#/backend/api/readers';
import { serverNumber } from '#/workout-model/numbers';
import type { Stream } from '#/workout-model/streams/points';
import { MEASURED_BY_PEAK, type Measured, peakReadingOf } from './readings';
import { PEAK_TYPES, type WorkoutPeakEntry, type WorkoutPeaks } from './types';

/** The highest value at all, at the first sample that has it. */
function observedPeak(points: Stream, metric: Measured): WorkoutPeakEntry | undefined {
  let value = Number.NEGATIVE_INFINITY;
  let found: Stream[number] | undefined;
  for (const point of points) {
    const reading = peakReadingOf(point, metric);
    if (reading > value) [value, found] = [reading, point];
  }
  if (!found) return undefined;
  const time = found.timestamp ?? found.timeSeconds;
  return { interval: 0, value, label: 'Max', begin: time, end: time };
}

/** Whether it is a highest value at all, which the server may have put under any name. */
const isMaximum = (entry: unknown): boolean =>
  isRecord(entry) && serverNumber(entry.interval ?? entry.end ?? 0) === 0;

/** The same peaks with the maxima that the samples themselves show. */
export function withObservedPeakMaxima(
  peaks: WorkoutPeaks | null | undefined,
  points: Stream,
): WorkoutPeaks {
  const result = { ...peaks };
  for (const type of PEAK_TYPES) {
    const peak = observedPeak(points, MEASURED_BY_PEAK[type]);
    if (!peak) continue;
    const others = Object.entries(result[type] ?? {}).filter(([, entry]) => !isMaximum(entry));
    result[type] = { ...Object.fromEntries(others), 0: peak };
  }
  return result;
}
