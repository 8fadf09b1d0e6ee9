import { ApiService } from '#/backend/api/apiService';
import { answerPart, isRecord, recordsOf } from '#/backend/api/readers';
import type { Answer, Id, WorkoutDetails, WorkoutRecord } from '#/backend/types';

export const unwrapWorkout = (answer: Answer<{ workout?: WorkoutRecord }>): WorkoutRecord | null =>
  (isRecord(answer.data) && answerPart(answer, 'workout')) || null;

/** What was measured in a workout: its peaks, zones, laps and averages. Fails without an answer. */
export async function loadExtendedDetails(
  workoutId: Id,
  signal?: AbortSignal,
): Promise<WorkoutDetails | null> {
  const answer = await ApiService.getWorkoutDetails(workoutId, { signal });
  return answerPart(answer, 'workoutDetails') ?? null;
}

const NO_DETAILS: WorkoutDetails = {
  zones: { hr_zones: [], pw_zones: [] },
  peaks: {},
  lap_data: [],
  min_max_avg: {},
};

/** The workout's record with all that was measured. */
export function mergeWorkoutWithExtendedDetails(
  workout: WorkoutRecord | null,
  extended: WorkoutDetails | null,
): WorkoutRecord | null {
  if (!workout || !extended) return workout;
  const own = workout.details ?? NO_DETAILS;
  const laps = Array.isArray(extended.lap_data) ? extended.lap_data : own.lap_data;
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
