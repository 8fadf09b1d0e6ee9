import type { WorkoutRecord } from '#/backend/types';
import { isSport } from '../sports/sportOf';

/** Whether the entry says that there is no training that day. */
export const isRestDay = (workout: Partial<WorkoutRecord> | null | undefined): boolean =>
  !!workout && isSport(workout, 'Day Off');
