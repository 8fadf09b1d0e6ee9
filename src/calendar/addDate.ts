import { useSyncExternalStore } from 'react';
import { useToday } from '#/backend/services/appReturn';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import { createHeld } from '#/backend/store/held';
import { paddedDateKey, todayDateKey } from './days/dayKeys';

/**
 * The day that "add" actions start with, as the calendar's user chose it. Without a choice it is
 * today, whichever day that has become meanwhile.
 */
const chosen = createHeld<{ dateKey: string; isSameSession(): boolean } | undefined>(undefined);

export function getCalendarAddDate(): string {
  const day = chosen.get();
  return day?.isSameSession() ? day.dateKey : todayDateKey();
}

export function setCalendarAddDate(dateKey: string): void {
  const isToday = !dateKey || dateKey === todayDateKey();
  chosen.set(isToday ? undefined : { dateKey, isSameSession: captureAuthSessionScope() });
}

/** Draws the caller again when that is another day, also because one has begun. */
export function useCalendarAddDate(): string {
  useToday();
  return useSyncExternalStore(chosen.subscribe, getCalendarAddDate);
}

/** What the screens that add something to a day are opened with. */
export interface CalendarAddParams {
  data: { date: string };
}

const datedRoutes = new Set(['add', 'metricForm', 'eventForm', 'textForm', 'library']);

/** The params with which a route starts on the add date; nothing for routes without a date. */
export function calendarAddParams(route: string): CalendarAddParams | undefined {
  if (!datedRoutes.has(route)) return undefined;
  return { data: { date: paddedDateKey(getCalendarAddDate()) } };
}
