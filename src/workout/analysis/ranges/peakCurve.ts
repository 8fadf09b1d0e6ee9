/*
 * Reads peaks of unknown shape into a sorted list of points, and tells whether a workout has any
 * worth drawing. Entries that can't be used are dropped one by one, so a bad one doesn't cost the
 * rest of the curve.
 */
import { isRecord } from '#/backend/api/readers';
import type { WorkoutRecord } from '#/backend/types';
import { PEAK_TYPES } from '#/charts/dashboard/curve/peakTypes';
import type { PeakCurvePoint } from '#/charts/render/curve/peakCurve';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';

/** A map of peaks as a curve, the shortest first. */
export function normalizePeakCurve(map: unknown): PeakCurvePoint[] {
  if (typeof map !== 'object' || map === null) return [];
  return Object.entries(map)
    .flatMap(([key, entry]) => {
      if (!isRecord(entry)) return [];
      const interval = serverNumber(entry.interval ?? 0);
      const value = positiveNumber(entry.value);
      if (interval === null || value === null) return [];
      return [{ key, interval, label: String(entry.label ?? key), value }];
    })
    .sort((a, b) => a.interval - b.interval);
}

/**
 * Maps that are there but hold only zeros or unreadable values count as no data.
 */
export function workoutHasPeakData(workout: Pick<WorkoutRecord, 'details'> | null | undefined) {
  const peaks = workout?.details?.peaks;
  return isRecord(peaks) && PEAK_TYPES.some((type) => normalizePeakCurve(peaks[type]).length > 0);
}
