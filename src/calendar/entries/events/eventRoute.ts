import type { CalendarEvent } from '#/backend/types';
import { daysBetween, type ServerDay, serverDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import type { EventScreenParams } from '#/shell/navigation/routeParams';
import { giveDayInfo } from '#/workout-model/days/dayInfo';

/** How long it is until the day of an event: empty for a day that is past or unknown. */
export function untilEventText(daysLeft: number): string {
  if (daysLeft === 0) return t('calendar.today');
  return daysLeft > 0 ? t('native.n35acd20bd84a', { p0: daysLeft }) : '';
}

/** What an event is opened with. */
export function eventRoute(event: CalendarEvent, today: ServerDay): EventScreenParams {
  const { JYear: year, JMonth: month, JDay: day } = giveDayInfo(event.event_date) ?? {};
  const daysLeft = daysBetween(today, serverDay(event.event_date));
  const untilEvent = untilEventText(daysLeft);
  return { code: event.id, year, month, day, bool: daysLeft >= 0, untilEvent };
}
