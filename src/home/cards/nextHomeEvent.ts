import type { CalendarEvent } from '#/backend/types';
import { daysBetween, type ServerDay, serverDay } from '#/locale/serverDay';

interface NextHomeEvent {
  event: CalendarEvent;
  /** Whole days from today; 0 on its own day. */
  days: number;
}

/** The next race or other event, today's included, whatever time of day it has. */
export function nextHomeEvent(
  events: readonly CalendarEvent[],
  today: ServerDay,
): NextHomeEvent | undefined {
  const [next] = events
    .map((event) => ({ event, days: daysBetween(today, serverDay(event.event_date)) }))
    .filter(({ days }) => days >= 0)
    .sort((one, other) => one.days - other.days || Number(one.event.id) - Number(other.event.id));
  return next;
}
