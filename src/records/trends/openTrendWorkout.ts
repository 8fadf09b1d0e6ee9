import { type MaybeNavigator, openWorkout } from '#/shell/navigation/navigate';
import { routeDay } from '#/workout-model/days/dayInfo';
import type { PeakTrendPoint } from './points';

type TrendWorkout = Pick<PeakTrendPoint, 'workoutId' | 'workoutDay' | 'athleteId'>;

/** Opens the workout behind a record; the way back leads to the comparison as it was. */
export function openTrendWorkout(
  navigation: MaybeNavigator,
  { workoutId, workoutDay, athleteId }: TrendWorkout,
): void {
  const day = routeDay(workoutDay);
  if (workoutId === null || !day.year) return;
  openWorkout(navigation, {
    id: workoutId,
    ...day,
    userId: athleteId,
    from: 'coachPeakTrends',
    returnTo: { tab: 'calendarStack' },
  });
}
