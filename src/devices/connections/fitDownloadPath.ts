import { positiveNumber } from '#/workout-model/numbers';
import { RUN } from '#/workout-model/sports/sportIds';

/**
 * Where the server has the FIT file of a workout, below its address: the one that was recorded, or
 * the one that it makes of the workout's steps for a device.
 */
export function workoutFitDownloadPath(
  workoutId: unknown,
  recorded: boolean,
  typeId?: unknown,
): string {
  const id = positiveNumber(workoutId);
  if (!Number.isInteger(id)) throw new Error('Invalid workout ID');
  if (recorded) return `/workout/${id}/download-fit`;
  const sport = positiveNumber(typeId) === RUN ? 'RUNNING' : 'CYCLING';
  return `/workout/${id}/download-structured-fit?sport_type=${sport}`;
}
