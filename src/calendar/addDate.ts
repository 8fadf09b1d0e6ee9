import { useSyncExternalStore } from 'react';
import { useToday } from '#/backend/services/appReturn';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import { paddedDateKey, todayDateKey } from './days/dayKeys';

/**
 * The day that "add" actions start with, as the calendar's user chose it. Without a choice it is
 * today, whichever day that has become meanwhile.
 */
let chosen: { dateKey: string; isSameSession: () => boolean } | undefined;
const listeners = new Set<() => void>();

export const getCalendarAddDate = (): string =>
  chosen?.isSameSession() ? chosen.dateKey : todayDateKey();

export function setCalendarAddDate(dateKey: string): void {
  const before = getCalendarAddDate();
  const isToday = !dateKey || dateKey === todayDateKey();
  chosen = isToday ? undefined : { dateKey, isSameSession: captureAuthSessionScope() };
  if (getCalendarAddDate() === before) return;
  for (const listener of listeners) listener();
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

/** Draws the caller again when that is another day, also because one has begun. */
export function useCalendarAddDate(): string {
  useToday();
  return useSyncExternalStore(subscribe, getCalendarAddDate);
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
