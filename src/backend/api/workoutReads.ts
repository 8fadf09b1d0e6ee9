import type { Answer, Id, WorkoutDetails, WorkoutRecord } from '#/backend/types';
import { ApiService } from './apiService';
import type { Read } from './read';
import { answerField, answerPart, isRecord, withInner } from './readers';

/** A workout with all that the server says of it but its details. */
export const workoutOf = (workoutId: Id): Read<{ workout?: WorkoutRecord }, WorkoutRecord> => ({
  name: `workout:${workoutId}`,
  ask: (options) => ApiService.getWorkoutDay(workoutId, options),
  kept: () => ApiService.keptWorkoutDay(workoutId),
  find: (answer) => answerPart(answer, 'workout'),
});

type DetailsAnswer = Answer<{ workoutDetails?: WorkoutDetails }>;

/** The details of an answer, which has them under a name or is them; some of them may lie deeper. */
export function detailsIn(answer: DetailsAnswer): WorkoutDetails | undefined {
  const { details } = answer as { details?: WorkoutDetails };
  const places = [answerField(answer, 'workoutDetails'), answer.data, details, answer];
  const found = places.find(isRecord);
  return found && withInner(found);
}

/** What was measured in a workout: its peaks, zones, laps and averages. */
export const workoutDetailsOf = (
  workoutId: Id,
): Read<{ workoutDetails?: WorkoutDetails }, WorkoutDetails> => ({
  name: `workout details:${workoutId}`,
  ask: (options) => ApiService.getWorkoutDetails(workoutId, options),
  find: detailsIn,
});
