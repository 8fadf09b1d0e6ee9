import { sameId } from '#/backend/store/ids';
import type { LibraryExercise, WorkoutRecord } from '#/backend/types';
import { isSameText } from '#/shell/requests/sameContent';
import { serverNumber } from './numbers';

type Workout = Partial<WorkoutRecord> | Partial<LibraryExercise>;

const planned = ['total_time_planned', 'distance_planned'] as const;

const sportOf = ({ workout_type_id, workout_type }: Workout) => workout_type_id ?? workout_type?.id;
const stepsOf = ({ structure }: Workout): number => structure?.structure.length ?? 0;

/** Whether a list shows the workout that was sent: all that it tells of its plan is the same. Some leave texts out. */
export const isSamePlan = (listed: Workout, sent: Workout): boolean =>
  isSameText(listed.title, sent.title) &&
  (listed.description === undefined || isSameText(listed.description, sent.description)) &&
  (sportOf(sent) === undefined || sameId(sportOf(listed), sportOf(sent))) &&
  stepsOf(listed) === stepsOf(sent) &&
  planned.every((name) => serverNumber(listed[name]) === serverNumber(sent[name]));
