import { type MaybeNavigator, openWorkout } from '#/shell/navigation/navigate';
import { giveDayInfo } from '#/workout-model/days/dayInfo';
import type { PeakTrendPoint } from './points';

type TrendWorkout = Pick<PeakTrendPoint, 'workoutId' | 'workoutDay' | 'athleteId'>;

/** Opens the workout behind a record; the way back leads to the comparison as it was. */
export function openTrendWorkout(
  navigation: MaybeNavigator,
  { workoutId, workoutDay, athleteId }: TrendWorkout,
): void {
  const day = giveDayInfo(workoutDay);
  if (workoutId === null || !day) return;
  openWorkout(navigation, {
    id: workoutId,
    ...{ year: day.JYear, month: day.JMonth, day: day.JDay, dayOfWeek: day.dayOfWeek },
    userId: athleteId,
    from: 'coachPeakTrends',
    returnTo: { tab: 'calendarStack' },
  });
}
