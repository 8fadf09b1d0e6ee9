import { isRecord } from '#/backend/api/readers';
import type { WorkoutRecord } from '#/backend/types';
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

const CURVES = ['pw_peak', 'hr_peak', 'sd_peak', 'eg_peak', 'cd_peak'];

export function workoutHasPeakData(workout: Pick<WorkoutRecord, 'details'> | null | undefined) {
  const peaks = workout?.details?.peaks;
  return isRecord(peaks) && CURVES.some((type) => normalizePeakCurve(peaks[type]).length > 0);
}
