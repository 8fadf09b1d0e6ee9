import { sameId } from '#/backend/store/ids';
import type { LibraryExercise, WorkoutRecord } from '#/backend/types';
import { isSameText } from '#/shell/requests/sameContent';
import { positiveNumber } from './numbers';

type Workout = Partial<WorkoutRecord> | Partial<LibraryExercise>;

const planned = ['total_time_planned', 'distance_planned'] as const;
const done = ['total_time', 'distance'] as const;

/** Some servers write zeros where nothing was sent. */
const haveSame = <Name extends string>(
  names: readonly Name[],
  one: Partial<Record<Name, unknown>>,
  other: Partial<Record<Name, unknown>>,
): boolean => names.every((name) => positiveNumber(one[name]) === positiveNumber(other[name]));

const sportOf = ({ workout_type_id, workout_type }: Workout) => workout_type_id ?? workout_type?.id;
const stepsOf = ({ structure }: Workout): number => structure?.structure.length ?? 0;

/** Whether a list shows the workout that was sent: all that it tells of its plan is the same. Some leave texts out. */
export const isSamePlan = (listed: Workout, sent: Workout): boolean =>
  isSameText(listed.title, sent.title) &&
  (listed.description === undefined || isSameText(listed.description, sent.description)) &&
  (sportOf(sent) === undefined || sameId(sportOf(listed), sportOf(sent))) &&
  stepsOf(listed) === stepsOf(sent) &&
  haveSame(planned, listed, sent);

/** Whether it also shows the same of what was done. */
export const isSameWorkout = (
  listed: Partial<WorkoutRecord>,
  sent: Partial<WorkoutRecord>,
): boolean => isSamePlan(listed, sent) && haveSame(done, listed, sent);
