import type { Id, WorkoutDetails, WorkoutRecord } from '#/backend/types';
import { ApiService } from './apiService';
import type { Read } from './read';
import { answerPart } from './readers';

/** A workout with all that the server says of it but its details. */
export const workoutOf = (workoutId: Id): Read<{ workout?: WorkoutRecord }, WorkoutRecord> => ({
  name: `workout:${workoutId}`,
  ask: (options) => ApiService.getWorkoutDay(workoutId, options),
  kept: () => ApiService.keptWorkoutDay(workoutId),
  find: (answer) => answerPart(answer, 'workout'),
});

/** What was measured in a workout: its peaks, zones, laps and averages. */
export const workoutDetailsOf = (
  workoutId: Id,
): Read<{ workoutDetails?: WorkoutDetails }, WorkoutDetails> => ({
  name: `workout details:${workoutId}`,
  ask: (options) => ApiService.getWorkoutDetails(workoutId, options),
  find: (answer) => answerPart(answer, 'workoutDetails'),
});
