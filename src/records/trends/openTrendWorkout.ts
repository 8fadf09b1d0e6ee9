import { type MaybeNavigator, openWorkout } from '#/shell/navigation/navigate';
import { routeDay } from '#/workout-model/days/dayInfo';
import type { PeakTrendPoint } from './points';

type TrendWorkout = Pick<PeakTrendPoint, 'workoutId' | 'workoutDay' | 'athleteId'>;

/** Opens the workout behind a record; the way back leads to the comparison as it was. */
export function openTrendWorkout(
  navigation: MaybeNavigator,
  { workoutId, workoutDay, athleteId }: TrendWorkout,
): void {
  if (workoutId === null) return;
  openWorkout(navigation, {
    id: workoutId,
    ...routeDay(workoutDay),
    userId: athleteId,
    from: 'coachPeakTrends',
    returnTo: { tab: 'calendarStack' },
  });
}
