import { read } from '#/backend/api/read';
import { workoutOf } from '#/backend/api/workoutReads';
import type { Id } from '#/backend/types';
import { sleep } from '#/platform/sleep';
import { workoutOutcomeState } from './outcome';

const DOUBLE_TAP_MS = 400;

/** Whether a workout is done by now, of which an older look said that it isn't. Nobody knows without an answer. */
export async function isDoneMeanwhile(id: Id): Promise<boolean> {
  const newest = await read(workoutOf(id), { force: true }).catch(() => undefined);
  const isDone = newest !== undefined && workoutOutcomeState(newest).done;
  // The second of two quick taps doesn't answer what is asked then.
  if (isDone) await sleep(DOUBLE_TAP_MS);
  return isDone;
}
