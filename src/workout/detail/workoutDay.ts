import type { WorkoutRecord } from '#/backend/types';
import { paddedDateKey } from '#/calendar/days/dayKeys';
import { jalaliDateKey } from '#/locale/jalali';
import { dateTextOfDay, dayOfDateKey, dayText } from '#/locale/serverDay';
import { usesJalali } from '#/locale/translate';
import type { WorkoutRouteParams } from '#/shell/navigation/routeParams';
import { dayMeant } from '#/workout-model/days/dayInfo';

/** The workout's day as 1403/02/05; until the workout is there, the one that its opener knew. */
export function workoutDateKey(
  workout: WorkoutRecord | undefined,
  { year, month, day }: Partial<WorkoutRouteParams>,
): string {
  const known = dateTextOfDay(dayMeant(workout?.workout_day));
  if (known) return known;
  return year && month && day ? paddedDateKey(jalaliDateKey(year, month, day)) : '';
}

/** The day in the header's one line. */
export function headerDate(dateKey: string): string {
  if (!dateKey || usesJalali()) return dateKey.replaceAll('/', '-');
  return dayText(dayOfDateKey(dateKey));
}
