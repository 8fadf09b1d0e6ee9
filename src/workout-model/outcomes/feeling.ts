/*
 * Reads how a workout felt from loosely typed server values and decides when the athlete may, or
 * should, be asked. Feeling and effort go through one range check that yields null for whatever
 * can't be used, and null is what "not recorded" means here. The prompt combines both questions:
 * something was done, and neither value is there yet.
 */
import type { WorkoutRecord } from '#/backend/types';
import { serverNumber } from '../numbers';
import { isCompletedWorkout, workoutOutcomeState } from './outcome';

type Workout = Partial<WorkoutRecord> | null | undefined;

/** How a workout felt: 1 (very weak) to 5 (very strong), and an effort of 0 to 10. */
export interface WorkoutFeeling {
  feeling: number | null;
  rpe: number | null;
}

export const WORKOUT_RPE_MIN = 0;
export const WORKOUT_RPE_MAX = 10;

export const WORKOUT_FEELING_EMOJIS = ['😫', '😐', '😊', '🙂', '🤩'] as const;

export const WORKOUT_FEELING_LABEL_KEYS = [
  'workoutDetail.feeling.labels.veryWeak',
  'workoutDetail.feeling.labels.weak',
  'workoutDetail.feeling.labels.normal',
  'workoutDetail.feeling.labels.strong',
  'workoutDetail.feeling.labels.veryStrong',
] as const;

/**
 * The range is checked before rounding, so 0.9 is no feeling although it would round to 1, while
 * 4.5 becomes 5.
 */
function rating(value: unknown, lowest: number, highest: number): number | null {
  const number = serverNumber(value);
  return number === null || number < lowest || number > highest ? null : Math.round(number);
}

export const parseWorkoutFeeling = (value: unknown): number | null => rating(value, 1, 5);

export const parseWorkoutRpe = (value: unknown): number | null =>
  rating(value, WORKOUT_RPE_MIN, WORKOUT_RPE_MAX);

/**
 * Compares with null because an effort of 0 is a real answer.
 */
export const hasWorkoutFeelingRecorded = (workout: Workout): boolean =>
  parseWorkoutFeeling(workout?.feeling) !== null || parseWorkoutRpe(workout?.rpe) !== null;

export const canGiveWorkoutFeeling = (workout: Workout): boolean =>
  isCompletedWorkout(workout) || (!!workout && workoutOutcomeState(workout).reportedDone);

/** Whether the question how it felt should open by itself. */
export const shouldAutoPromptWorkoutFeeling = (workout: Workout): boolean =>
  canGiveWorkoutFeeling(workout) && !hasWorkoutFeelingRecorded(workout);
