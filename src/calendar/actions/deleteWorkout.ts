import { ApiService } from '#/backend/api/apiService';
import { read } from '#/backend/api/read';
import { workoutOf } from '#/backend/api/workoutReads';
import type { Id } from '#/backend/types';
import { workoutOutcomeState } from '#/workout-model/outcomes/outcome';

/**
 * Deletes a workout and tells that it did. One that was done since the user saw it last stays: he has
 * to know that its result goes as well.
 */
export async function deleteWorkout(id: Id, isKnownAsDone: boolean): Promise<boolean> {
  // Where it can't be read, the deletion itself fails or not.
  const newest =
    !isKnownAsDone && (await read(workoutOf(id), { force: true }).catch(() => undefined));
  if (newest && workoutOutcomeState(newest).done) return false;
  await ApiService.deleteWorkout(id);
  return true;
}
