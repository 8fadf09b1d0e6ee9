import type { WorkoutRecord } from '#/backend/types';
import { sportOf } from '../sports/sportOf';

/** Whether the entry says that there is no training that day. */
export const isRestDay = (workout: Partial<WorkoutRecord> | null | undefined): boolean =>
  !!workout && sportOf(workout) === 'Day Off';
