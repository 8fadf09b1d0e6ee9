import { ApiService } from '#/backend/api/apiService';
import { read } from '#/backend/api/read';
import { workoutDetailsOf, workoutOf } from '#/backend/api/workoutReads';
import type { Id, StreamRaw, WorkoutRecord } from '#/backend/types';
import { extractStreamRaw } from '#/workout-model/streams/parse';

/** What a picture is made of: the workout with its details, and its samples where it has any. */
export interface ShareInput {
  workout: WorkoutRecord;
  streamRaw: StreamRaw | null;
}

async function loadStream(workoutId: Id): Promise<StreamRaw | null> {
  return extractStreamRaw(await ApiService.getWorkoutData(workoutId));
}

/** Whether there can be samples of it. */
export const hasSamples = (workout: WorkoutRecord): boolean =>
  workout.total_time != null && Boolean(workout.has_details || workout.fit_file);

/** A picture does without samples that can't be read. */
export async function withSamples(workout: WorkoutRecord): Promise<ShareInput> {
  const streamRaw = hasSamples(workout) ? await loadStream(workout.id).catch(() => null) : null;
  return { workout, streamRaw };
}

/** Fails only when the workout itself can't be read. */
export async function loadShareInput(workoutId: Id): Promise<ShareInput> {
  const [workout, details] = await Promise.all([
    read(workoutOf(workoutId)),
    read(workoutDetailsOf(workoutId)).catch(() => undefined),
  ]);
  return withSamples({ ...workout, details: details ?? workout.details });
}
