import type { WorkoutRecord } from '#/backend/types';
import { elevationGainPeaks } from '../ranges/elevationGain';
import { normalizePeakCurve } from '../ranges/peakCurve';
import type { WorkoutPeaks } from '../ranges/types';
import { selectedWorkoutPeaks, withAvailableWorkoutPeaks } from '../ranges/workoutPeaks';
import type { SampledWorkout } from '../samples/sampledWorkout';
import type { StreamSelection } from '../selection';

/** The workout with the peaks of a stretch, or with all that its samples add to those of the server. */
export function withAnalysedPeaks(
  workout: WorkoutRecord,
  { points }: SampledWorkout,
  selection: StreamSelection | null,
): WorkoutRecord {
  const withPeaks = (peaks: WorkoutPeaks) => ({
    ...workout,
    details: { ...workout.details, peaks },
  });
  if (selection) {
    return withPeaks(selectedWorkoutPeaks(points.slice(selection.start, selection.end + 1)));
  }
  const own = (workout.details?.peaks ?? {}) as WorkoutPeaks;
  const climbs = normalizePeakCurve(own.eg_peak).length > 0;
  const eg_peak = climbs ? own.eg_peak : elevationGainPeaks(points);
  return withPeaks(withAvailableWorkoutPeaks({ ...own, eg_peak }, points));
}
