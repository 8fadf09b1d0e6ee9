import { ApiService } from '#/backend/api/apiService';
import type { Id, WorkoutRecord } from '#/backend/types';
import { extractStreamRaw } from '#/workout-model/streams/parse';
import type { Stream } from '#/workout-model/streams/points';
import { sampledWorkout } from '../analysis/samples/sampledWorkout';
import { loadExtendedDetails, mergeWorkoutWithExtendedDetails, unwrapWorkout } from './details';

/** All that is known of one workout of a comparison. */
export interface LoadedWorkout {
  workout: WorkoutRecord;
  /** Empty where nothing was recorded. */
  pts: Stream;
}

/** Does without the details where they can't be read. */
export async function loadWorkout(workoutId: Id, signal?: AbortSignal): Promise<LoadedWorkout> {
  const [answer, data, details] = await Promise.all([
    ApiService.getWorkoutDay(workoutId, { signal }),
    ApiService.getWorkoutData(workoutId, { signal }),
    loadExtendedDetails(workoutId, signal).catch(() => null),
  ]);
  const workout = mergeWorkoutWithExtendedDetails(unwrapWorkout(answer), details);
  if (!workout) throw new Error('The answer has no workout');
  const raw = extractStreamRaw(data);
  return { workout, pts: raw ? sampledWorkout(raw, workout).points : [] };
}
