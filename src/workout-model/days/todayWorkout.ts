import type { WorkoutRecord } from '#/backend/types';
import { amountOf, isMarked, positiveNumber } from '../numbers';
import { actualLoad, workoutOutcomeState } from '../outcomes/outcome';
import { isRestDay } from './restDay';

type Workout = Partial<WorkoutRecord>;

export interface HomeWorkoutMetrics {
  recorded: boolean;
  /** Seconds. */
  duration: number | null;
  /** Metres. */
  distance: number | null;
  load: number | null;
}

/** What was done, measured or typed in by hand; before that, what is planned. */
export function todayWorkoutMetrics(workout: Workout): HomeWorkoutMetrics {
  const { athlete_outcome: outcome, total_time, distance, tss_actual } = workout;
  const recorded =
    Boolean(outcome?.load_method) ||
    amountOf(tss_actual) !== null ||
    positiveNumber(total_time) !== null ||
    positiveNumber(distance) !== null;
  if (!recorded) {
    return {
      recorded,
      duration: amountOf(workout.total_time_planned),
      distance: amountOf(workout.distance_planned),
      load: amountOf(workout.tss_planned),
    };
  }
  return {
    recorded,
    duration: positiveNumber(total_time) ?? amountOf(outcome?.duration_seconds),
    distance: positiveNumber(distance) ?? amountOf(outcome?.distance_meters),
    load: actualLoad(workout),
  };
}

export function isWorkoutDone(workout: Workout): boolean {
  const { done, notDone, missingActivity } = workoutOutcomeState(workout);
  if (isRestDay(workout) || notDone || missingActivity) return false;
  return done || isMarked(workout.completed) || isMarked(workout.is_completed);
}
