import type { WorkoutRecord } from '#/backend/types';
import { colors } from '#/design/theme/legacy';
import { serverNumber } from '../numbers';

/** How close what was done came to the plan: by time where both are known, else by load. */
export function workoutComplianceColor(workout: Partial<WorkoutRecord>): string {
  const pairs = [
    [workout.total_time, workout.total_time_planned],
    [workout.tss_actual, workout.tss_planned],
  ].map((pair) => pair.map(serverNumber));
  const [actual, planned] = pairs.find(([done, plan]) => done && plan) ?? [];
  if (!actual || !planned) return colors.backgroundMediumGray;
  const within = (least: number, most: number) =>
    actual >= least * planned && actual < most * planned;
  if (within(0.7, 1.3)) return colors.calendarGreen;
  return within(0.35, 1.65) ? colors.calendarYellow : colors.calendarRed;
}
