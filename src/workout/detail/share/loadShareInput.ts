import { ApiService } from '#/backend/api/apiService';
import { answerPart } from '#/backend/api/readers';
import type { Id, StreamRaw, WorkoutDetails, WorkoutRecord } from '#/backend/types';
import { extractStreamRaw } from '#/workout-model/streams/parse';

/** What a picture is made of: the workout with its details, and its samples where it has any. */
export interface ShareInput {
  workout: WorkoutRecord;
  streamRaw: StreamRaw | null;
}

const loadDetails = async (workoutId: Id): Promise<WorkoutDetails | undefined> =>
  answerPart(await ApiService.getWorkoutDetails(workoutId), 'workoutDetails');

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
  const [answer, details] = await Promise.all([
    ApiService.getWorkoutDay(workoutId),
    loadDetails(workoutId).catch(() => undefined),
  ]);
  const workout = answerPart(answer, 'workout');
  if (!workout) throw new Error('The answer has no workout');
  return withSamples({ ...workout, details: details ?? workout.details });
}
