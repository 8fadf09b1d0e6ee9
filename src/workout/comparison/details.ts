/*
 * Lays separately read details over those in a workout's record, part by part, and returns a new
 * record without changing the given one.
 */
import { listIn, recordsOf } from '#/backend/api/readers';
import type { WorkoutDetails, WorkoutRecord } from '#/backend/types';

const NO_DETAILS: WorkoutDetails = {
  zones: { hr_zones: [], pw_zones: [] },
  peaks: {},
  lap_data: [],
  min_max_avg: {},
};

/** The workout's record with all that was measured. */
export function mergeWorkoutWithExtendedDetails(
  workout: WorkoutRecord,
  extended: WorkoutDetails | null,
): WorkoutRecord {
  if (!extended) return workout;
  const own = workout.details ?? NO_DETAILS;
  // The separate laps win only if listIn finds a list in them; the other parts win unless null or
  // undefined.
  const laps = listIn(extended.lap_data) ? extended.lap_data : own.lap_data;
  return {
    ...workout,
    details: {
      ...own,
      zones: extended.zones ?? own.zones,
      peaks: extended.peaks ?? own.peaks,
      min_max_avg: extended.min_max_avg ?? own.min_max_avg,
      lap_data: recordsOf(laps),
    },
  };
}
