import type { Numeric, WorkoutRecord } from '#/backend/types';
import { phoneDay, serverDay } from '#/locale/serverDay';
import type { TextKey } from '#/locale/texts';
import { amountOf, positiveNumber, serverNumber } from '../numbers';

type Workout = Partial<WorkoutRecord>;

/** What became of a workout. "Recorded" means data, "reported" what the athlete said. */
export interface WorkoutOutcomeState {
  recorded: boolean;
  /** A result is due and missing, or the activity it was linked to is gone. */
  pending: boolean;
  notDone: boolean;
  reportedDone: boolean;
  missingActivity: boolean;
  done: boolean;
  partial: boolean;
}

/** The local calendar date as YYYY-MM-DD. */
export const localOutcomeDay = (date?: Date): string => phoneDay(date);

const dayOf = (workout: Workout): string => serverDay(workout.workout_day);

/**
 * Whether the workout has actual totals. A load of 0 counts here and not in the outcome state's
 * `recorded`: a strength session without a load is complete, but has nothing to show.
 */
export function isCompletedWorkout(workout: Workout | null | undefined): boolean {
  if (!workout) return false;
  return positiveNumber(workout.total_time) !== null || serverNumber(workout.tss_actual) !== null;
}

/** The load of what was done, measured or typed in by hand; null where neither says it. */
export const actualLoad = ({ tss_actual, athlete_outcome }: Workout): number | null =>
  amountOf(tss_actual) ?? amountOf(athlete_outcome?.tss_actual);

export function workoutOutcomeState(
  workout: Workout,
  today: string = localOutcomeDay(),
): WorkoutOutcomeState {
  const outcome = workout.athlete_outcome;
  const day = dayOf(workout);
  const recorded = [workout.total_time, workout.distance, workout.tss_actual].some(
    (value) => positiveNumber(value) !== null,
  );
  const missingActivity = outcome?.method === 'linked_activity' && !outcome.linked_activity;
  const notDone = outcome?.status === 'not_done';
  const partial = outcome?.status === 'partial';
  const reportedDone = !missingActivity && (partial || outcome?.status === 'completed');
  const due = !outcome && !recorded && day !== '' && day < today;
  return {
    recorded,
    pending: missingActivity || due,
    notDone,
    reportedDone,
    missingActivity,
    done: !notDone && (recorded || reportedDone),
    partial,
  };
}

const STATUS_LABELS = new Map<string, TextKey>([
  ['not_done', 'workoutOutcome.notDone'],
  ['rest_respected', 'workoutOutcome.restRespected'],
  ['rest_active', 'workoutOutcome.restActive'],
]);

/** The text key of the workout's badge; none for a workout without a report that isn't due yet. */
export function workoutOutcomeLabelKey(workout: Workout, today?: string): TextKey | null {
  const outcome = workout.athlete_outcome;
  if (workoutOutcomeState(workout, today).pending) return 'workoutOutcome.pending';
  if (!outcome) return null;
  const ofStatus = STATUS_LABELS.get(outcome.status ?? '');
  if (ofStatus) return ofStatus;
  if (outcome.method === 'manual') return 'workoutOutcome.manualBadge';
  return outcome.method === 'linked_activity'
    ? 'workoutOutcome.linkedBadge'
    : 'workoutOutcome.quickBadge';
}

/** Whether "done" may be ticked without numbers. */
export function canMarkWorkoutComplete(
  workout: Workout,
  today: string = localOutcomeDay(),
): boolean {
  if (workout.athlete_outcome) return workout.athlete_outcome.status === 'not_done';
  const day = dayOf(workout);
  return day !== '' && day <= today && !workoutOutcomeState(workout, today).recorded;
}

interface WorkoutTotals {
  /** Seconds. */
  duration: Numeric | null | undefined;
  /** Metres. */
  distance: Numeric | null | undefined;
  load: Numeric | null | undefined;
}

/** The plan beside the numbers that the athlete reported; null where one of them is missing. */
export function workoutResultComparison(
  workout: Workout,
): { planned: WorkoutTotals; actual: WorkoutTotals } | null {
  const outcome = workout.athlete_outcome;
  const planned = {
    duration: workout.total_time_planned,
    distance: workout.distance_planned,
    load: workout.tss_planned,
  };
  const hasPlan = [...Object.values(planned), workout.structure].some(
    (value) => value !== null && value !== undefined,
  );
  if (!outcome?.load_method || !hasPlan) return null;
  return {
    planned,
    actual: {
      duration: outcome.duration_seconds,
      distance: outcome.distance_meters,
      load: outcome.tss_actual,
    },
  };
}
