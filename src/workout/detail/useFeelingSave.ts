/*
 * Gives the summary a function that stores a feeling, or undefined when the viewer can't give one,
 * which also tells the summary whether to offer it. The store call runs inside the request guard
 * of this workout, and its outcome decides between a failure report and a success message.
 */
import type { WorkoutRecord } from '#/backend/types';
import { completionCalls } from '#/calendar/completion/completionCalls';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { isRestDay } from '#/workout-model/days/restDay';
import { canGiveWorkoutFeeling } from '#/workout-model/outcomes/feeling';
import type { SummaryHeroProps } from './summary/SummaryHero';
import type { WorkoutPeople } from './workoutPeople';

/** Stores how a workout felt. Only its owner is asked, and only once it counts as done. */
export function useFeelingSave(
  workout: WorkoutRecord | undefined,
  { isOwn, ownerId }: WorkoutPeople,
): SummaryHeroProps['onFeelingSave'] {
  // Stands before the early return because React needs the same hooks on each render, also while
  // there is no workout yet.
  const { write } = useRequestGuard(workout?.id);
  if (!workout || !isOwn || isRestDay(workout) || !canGiveWorkoutFeeling(workout)) return undefined;
  return (feeling, before) =>
    write(async (answer) => {
      try {
        await completionCalls(ownerId).saveFeedback(workout.id, feeling, before);
      } catch (failure) {
        await reportFailure(failure, answer);
        // Thrown on after the report, so the write ends as failed and the success message below is
        // not reached.
        throw failure;
      }
      if (!answer.isSameSession()) return;
      const text2 = t('native.n5bfbd0c62481');
      Toaster({ type: 'success', text1: t('native.n59c2284cb789'), text2 });
    });
}
