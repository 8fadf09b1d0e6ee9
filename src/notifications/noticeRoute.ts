/*
 * Turns a notice into the screen it opens and that screen's parameters. The checks from `./kinds`
 * choose the branch, then the attached record supplies the day and the identifiers. The athlete is
 * worked out once, ahead of the branches, and goes along with whichever route is returned.
 */
import type { CalendarEvent, NotificationItem } from '#/backend/types';
import { eventRoute } from '#/calendar/entries/events/eventRoute';
import type { ServerDay } from '#/locale/serverDay';
import type {
  EventScreenParams,
  MetricRouteParams,
  WorkoutRouteParams,
} from '#/shell/navigation/routeParams';
import { routeDay } from '#/workout-model/days/dayInfo';
import { positiveNumber } from '#/workout-model/numbers';
import {
  isEventNotification,
  isMetricNotification,
  isWorkoutNotification,
  notificationAthleteId,
} from './kinds';

type NoticeRoute =
  | { screen: 'workout'; params: WorkoutRouteParams }
  | { screen: 'event'; params: EventScreenParams }
  | { screen: 'metric'; params: MetricRouteParams };

/**
 * A missing date becomes an empty text; String alone would hand "null" or "undefined" to routeDay.
 */
const dayOf = (date: unknown) => routeDay(String(date ?? ''));

/** Where a notice leads; nowhere when it is only to be read. */
export function noticeRoute(item: NotificationItem, today: ServerDay): NoticeRoute | undefined {
  const about = item.notifiable ?? {};
  const userId = notificationAthleteId(item);
  if (isWorkoutNotification(item)) {
    const id = positiveNumber(about.id);
    // The kind check proved only that an `id` is there, so one that isn't a positive number leads
    // nowhere.
    return id === null
      ? undefined
      : { screen: 'workout', params: { ...dayOf(about.workout_day), id, userId } };
  }
  if (isEventNotification(item)) {
    const event = eventRoute(about as unknown as CalendarEvent, today);
    // The order of the spreads counts: fields from `event_date` replace those of the same name
    // from eventRoute, and `userId` comes last.
    return { screen: 'event', params: { ...event, ...dayOf(about.event_date), userId } };
  }
  if (isMetricNotification(item)) {
    const created_at = item.created_at ?? undefined;
    const code = String(about.unique_code ?? '');
    const day = dayOf(about.date) as Pick<MetricRouteParams, 'year' | 'month' | 'day'>;
    return { screen: 'metric', params: { ...day, code, created_at, userId } };
  }
  return undefined;
}
