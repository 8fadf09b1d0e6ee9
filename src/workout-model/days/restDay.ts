import type { WorkoutRecord } from '#/backend/types';
import { serverNumber } from '../numbers';
import { REST_DAY } from '../sports/sportIds';

const restNames = new Set(['rest', 'restday', 'dayoff', 'recoveryday', 'روزاستراحت', 'استراحت']);

/** A name as it is compared: capitals, blanks and hyphens don't count. */
export const plainName = (name: string | null | undefined): string =>
  (name ?? '').toLowerCase().replace(/[\s_-]/g, '');

/** Whether the entry says that there is no training that day. */
export function isRestDay(workout: Partial<WorkoutRecord> | null | undefined): boolean {
  if (!workout) return false;
  const type = workout.workout_type;
  if (serverNumber(type?.id ?? workout.workout_type_id) === REST_DAY) return true;
  return restNames.has(plainName(type?.english_name)) || restNames.has(plainName(type?.name));
}
