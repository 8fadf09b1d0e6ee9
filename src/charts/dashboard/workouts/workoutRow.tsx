/*
 * Turns a workout record into what the lists behind the charts show. `workoutFigures` makes the
 * texts for date, duration, load and distance; `workoutRow` builds the list item around the
 * figures that its caller passes in. A figure that isn't known is undefined, and the row leaves it
 * out.
 */
import type { WorkoutRecord } from '#/backend/types';
import { getWorkoutColorSelect } from '#/calendar/days/workouts';
import { chartDate, chartTime } from '#/charts/render/kit/days';
import type { DayWorkoutItem } from '#/design/kit/XeltoDayWorkoutList';
import { kilometresText } from '#/locale/formatMeasure';
import { t } from '#/locale/translate';
import { SecToHMS } from '#/workout-model/clock';
import { isWorkoutDone, todayWorkoutMetrics } from '#/workout-model/days/todayWorkout';
import { workoutOutcomeState } from '#/workout-model/outcomes/outcome';
import { IconComp } from '#/workout-model/sports/IconComp';
import { WorkoutStructureBar } from '#/workout-model/structure/WorkoutStructureBar';

type Workout = Partial<WorkoutRecord>;

export const workoutDay = (workout: Workout) =>
  workout.workout_day ?? workout.workout_date ?? workout.date;

/** What a row may say of a workout: what was done; before that, the planned time and load. */
export function workoutFigures(workout: Workout) {
  // Decides whether a load of zero is a result. For a workout yet to be done `tss_actual` is set
  // to null, so one with 0 there and 30 planned reads "30 TSS".
  const hasResult = workoutOutcomeState(workout).recorded || isWorkoutDone(workout);
  // The server may write zeros for what is yet to be done.
  const known = hasResult ? workout : { ...workout, tss_actual: null };
  // `recorded` then guards the rest: a completed workout with a load of 0 keeps "0 TSS", while a
  // planned distance of 9000 isn't shown.
  const { recorded, duration, distance, load } = todayWorkoutMetrics(known);
  return {
    date: chartDate(chartTime(workoutDay(workout)), true),
    duration: duration ? SecToHMS(duration) : undefined,
    load: load === null || (load === 0 && !recorded) ? undefined : `${Math.round(load)} TSS`,
    distance: recorded && distance ? kilometresText(distance, 1) : undefined,
  };
}

export type WorkoutFigures = ReturnType<typeof workoutFigures>;

interface WorkoutRowOptions {
  /**
   * Shown in this order, without the undefined ones.
   */
  figures: readonly (string | undefined)[];
  /** For a workout without a name. */
  untitled: string;
  onPress?: () => void;
}

/** The row of a workout in the lists that charts open. */
export function workoutRow(
  workout: Workout,
  { figures, untitled, onPress }: WorkoutRowOptions,
): DayWorkoutItem {
  const { id, sport_type, workout_type, structure } = workout;
  // With `||` an empty name also gives way to the next. Where all are missing the icon gets the
  // empty string, and the text a translated one.
  const sport = sport_type?.english_name || workout_type?.english_name || workout_type?.name || '';
  return {
    id: id === undefined ? undefined : String(id),
    sport: sport || t('native.n811715533106'),
    title: workout.title || workout.name || untitled,
    metrics: figures.filter((figure) => figure !== undefined),
    done: isWorkoutDone(workout),
    icon: <IconComp name={sport} color={getWorkoutColorSelect(workout)} size={18} />,
    structurePreview: structure?.structure.length ? (
      <WorkoutStructureBar
        structure={structure.structure}
        maxHeightPercent={4}
        barHeightPercent={3.5}
      />
    ) : undefined,
    onPress,
  };
}
