import type { WorkoutRecord } from '#/backend/types';

/** Whether the workout has steps to follow. */
export const hasCalendarStructure = ({ structure }: Partial<WorkoutRecord>): boolean =>
  Boolean(structure?.structure.length);
