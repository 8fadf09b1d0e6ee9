import { sameId } from '#/backend/store/ids';
import type { CalendarEvent, Id, WorkoutRecord } from '#/backend/types';
import { recorderParams } from '#/calendar/days/workouts';
import { eventRoute } from '#/calendar/entries/events/eventRoute';
import type { ServerDay } from '#/locale/serverDay';
import { useScreen } from '#/shell/navigation/useScreen';
import { dayMeant, routeDay } from '#/workout-model/days/dayInfo';

/** Leads back to the home from a screen of another tab. */
export const backHome = { returnTo: { tab: 'homeTab' } } as const;

/** The ways from a home to what its cards tell of. */
export function useHomeWays(workouts: readonly WorkoutRecord[], today: ServerDay) {
  const { open, openWorkout } = useScreen<'homeDashboard'>();
  return {
    open,
    showCalendar: () => open('calendar', undefined, 'calendarStack'),
    showEvent(event: CalendarEvent): void {
      open('event', { ...eventRoute(event, today), ...backHome }, 'calendarStack');
    },
    showEvents: (events: readonly CalendarEvent[]) =>
      open('upcoming', { data: [...events], ...backHome }, 'calendarStack'),
    start: (workout: WorkoutRecord) =>
      open('recordWorkout', { ...recorderParams(workout), ...backHome }, 'calendarStack'),
    showWorkout(id: Id): void {
      const workout = workouts.find((each) => sameId(each.id, id));
      // A newer answer may no longer have it.
      const day = dayMeant(workout?.workout_day) || today;
      openWorkout({ id: Number(id), ...routeDay(day), from: 'athleteHome' });
    },
  };
}
