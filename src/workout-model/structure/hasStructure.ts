import type { WorkoutRecord } from '#/backend/types';

/** Whether the workout has steps to follow. */
export function hasCalendarStructure({ structure }: Partial<WorkoutRecord>): boolean {
  const blocks = Array.isArray(structure) ? structure : structure?.structure;
  return Array.isArray(blocks) && blocks.length > 0;
}
