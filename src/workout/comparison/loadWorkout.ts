import { ApiService } from '#/backend/api/apiService';
import { read } from '#/backend/api/read';
import { workoutDetailsOf, workoutOf } from '#/backend/api/workoutReads';
import type { Id, WorkoutRecord } from '#/backend/types';
import { extractStreamRaw } from '#/workout-model/streams/parse';
import type { Stream } from '#/workout-model/streams/points';
import { sampledWorkout } from '../analysis/samples/sampledWorkout';
import { mergeWorkoutWithExtendedDetails } from './details';

/** All that is known of one workout of a comparison. */
export interface LoadedWorkout {
  workout: WorkoutRecord;
  /** Empty where nothing was recorded. */
  pts: Stream;
}

/** Does without the details where they can't be read. */
export async function loadWorkout(workoutId: Id, signal?: AbortSignal): Promise<LoadedWorkout> {
  const [record, data, details] = await Promise.all([
    read(workoutOf(workoutId), { signal }),
    ApiService.getWorkoutData(workoutId, { signal }),
    read(workoutDetailsOf(workoutId), { signal }).catch(() => null),
  ]);
  const workout = mergeWorkoutWithExtendedDetails(record, details);
  const raw = extractStreamRaw(data);
  return { workout, pts: raw ? sampledWorkout(raw, workout).points : [] };
}
