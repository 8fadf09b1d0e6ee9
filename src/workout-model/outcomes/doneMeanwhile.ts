import { read } from '#/backend/api/read';
import { workoutOf } from '#/backend/api/workoutReads';
import type { Id } from '#/backend/types';
import { workoutOutcomeState } from './outcome';

/** Whether a workout is done by now, of which an older look said that it isn't. Nobody knows without an answer. */
export async function isDoneMeanwhile(id: Id): Promise<boolean> {
  const newest = await read(workoutOf(id), { force: true }).catch(() => undefined);
  return newest !== undefined && workoutOutcomeState(newest).done;
}
