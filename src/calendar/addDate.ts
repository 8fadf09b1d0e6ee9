import { useSyncExternalStore } from 'react';
import {
  jalaliDateKey,
  jalaliMonths,
  jalaliToDate,
  parseJalaliDateKey,
  todayJalali,
  WeekDays,
} from '#/locale/jalali';
import type { LocaleCode } from '#/locale/translate';

/** The day that "add" actions start with: the one the calendar shows, today before any is shown. */
let chosen = '';
const listeners = new Set<() => void>();

export function getCalendarAddDate(): string {
  if (chosen) return chosen;
  const { year, month, dat } = todayJalali();
  return jalaliDateKey(year, month, dat);
}

export function setCalendarAddDate(dateKey: string): void {
  if (dateKey === chosen) return;
  chosen = dateKey;
  for (const listener of listeners) listener();
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

export const useCalendarAddDate = (): string => useSyncExternalStore(subscribe, getCalendarAddDate);

/** What the screens that add something to a day are opened with. */
export interface CalendarAddParams {
  data: { date: string };
}

const datedRoutes = new Set(['add', 'metricForm', 'eventForm', 'textForm']);

/** The params with which a route starts on the add date; nothing for routes without a date. */
export function calendarAddParams(route: string): CalendarAddParams | undefined {
  if (!datedRoutes.has(route)) return undefined;
  const parts = getCalendarAddDate().split('/');
  return { data: { date: parts.map((part) => part.padStart(2, '0')).join('/') } };
}

/** Its digits stay ASCII: what shows dates turns them Persian. */
export function calendarAddDateLabel(dateKey: string, locale: LocaleCode): string {
  const jalali = parseJalaliDateKey(dateKey);
  if (!jalali) return dateKey;
  const date = jalaliToDate(jalali);
  if (locale === 'fa') {
    const weekday = WeekDays[(date.getDay() + 1) % 7];
    return `${weekday} ${jalali.day} ${jalaliMonths[jalali.month]} ${jalali.year}`;
  }
  return date.toLocaleDateString(locale, {
    calendar: 'gregory',
    numberingSystem: 'latn',
    weekday: 'long',
    day: 'numeric',
    month: 'long',
    year: 'numeric',
  });
}
