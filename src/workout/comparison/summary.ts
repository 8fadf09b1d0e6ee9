import { recordsOf, textOf } from '#/backend/api/readers';
import type { CalendarDayExtra, Id, WorkoutRecord } from '#/backend/types';
import { t } from '#/locale/translate';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import type { ComparisonWorkoutSummary } from './session';

/** What a slot keeps of a workout in a list of that athlete. */
export const toSummary = (workout: WorkoutRecord, userId: Id): ComparisonWorkoutSummary => ({
  id: Number(workout.id),
  userId: Number(userId),
  title: textOf(workout.title),
  workout_day: textOf(workout.workout_day),
  total_time: serverNumber(workout.total_time),
  distance: serverNumber(workout.distance),
  tss_actual: serverNumber(workout.tss_actual),
  workout_type: workout.workout_type,
});

/** The same of a workout's own record, which knows more. */
export function workoutToSummary(workout: WorkoutRecord, userId: Id): ComparisonWorkoutSummary {
  const summary = toSummary(workout, userId);
  const title = summary.title || t('native.n811715533106');
  return { ...summary, title, np: serverNumber(workout.np) };
}

/** All that an athlete has done on these days; what is only planned has no duration yet. */
export const doneWorkouts = (
  days: readonly CalendarDayExtra[],
  userId: Id,
): ComparisonWorkoutSummary[] =>
  days.flatMap(({ day, workouts }) =>
    recordsOf(workouts)
      .filter(({ id, total_time }) => positiveNumber(id) && positiveNumber(total_time))
      .map((each) => toSummary({ ...each, workout_day: each.workout_day ?? day }, userId)),
  );

export const newestFirst = <Workout extends Pick<ComparisonWorkoutSummary, 'workout_day'>>(
  workouts: readonly Workout[],
): Workout[] =>
  [...workouts].sort((a, b) =>
    a.workout_day === b.workout_day ? 0 : a.workout_day < b.workout_day ? 1 : -1,
  );
