import { ApiService } from '#/backend/api/apiService';
import { answerField } from '#/backend/api/readers';
import { sameId } from '#/backend/store/ids';
import { fetchWorkoutDetails, fetchWorkoutMeta } from '#/backend/store/loaders';
import { dispatch, getState } from '#/backend/store/store';
import type { Id, WorkoutRecord } from '#/backend/types';
import { t } from '#/locale/translate';
import type { FormOpening } from './formState';

export const editsWorkout = ({ route }: FormOpening): boolean =>
  route === 'workout' || route === 'calendar';

/** Whether the form is about a workout of the library, which has neither day nor athlete. */
export const isExercise = ({ route }: FormOpening): boolean =>
  route === 'library' || route === 'libraryEdit';

/** Whether the form changes something that exists already. */
export const opensRecord = (opening: FormOpening): boolean =>
  editsWorkout(opening) || opening.route === 'libraryEdit';

/** The workout as it is now: an older one would undo what was saved since. Edits leave its measurements. */
async function readWorkout(id: Id, isCurrent: () => boolean): Promise<WorkoutRecord> {
  const [read] = await Promise.allSettled([
    fetchWorkoutMeta(dispatch, id, { force: true }, isCurrent),
    fetchWorkoutDetails(dispatch, id, {}, isCurrent),
  ]);
  if (read.status === 'rejected') throw read.reason;
  const workout = getState().workout?.workout;
  if (workout && sameId(workout.id, id)) return workout;
  throw new Error(t('common.retry'));
}

/** What the form is to change; nothing for one that makes something new. */
export async function readRecord(
  opening: FormOpening,
  isCurrent: () => boolean,
): Promise<WorkoutRecord | undefined> {
  if (!opensRecord(opening)) return undefined;
  if (editsWorkout(opening)) return readWorkout(opening.id ?? 0, isCurrent);
  const exercise = answerField(await ApiService.getExercise(opening.exerciseId ?? 0), 'exercise');
  if (!exercise) throw new Error(t('common.retry'));
  return exercise;
}
