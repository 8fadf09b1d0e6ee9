import { useSyncExternalStore } from 'react';
import {
  formatArabicDate,
  jalaliDateKey,
  jalaliMonths,
  jalaliToDate,
  parseJalaliDateKey,
  todayJalali,
  WeekDays,
} from '#/locale/jalali';
import type { LocaleCode } from '#/locale/translate';

/** The day that "add" actions start with: the one the calendar shows, today before any is shown. */
let chosen: string | undefined;
const listeners = new Set<() => void>();

const todayKey = (): string => {
  const { year, month, dat } = todayJalali();
  return jalaliDateKey(year, month, dat);
};

export const calendarAddDate = (): string => chosen ?? todayKey();

export function setCalendarAddDate(dateKey: string): void {
  if (dateKey === chosen) return;
  chosen = dateKey;
  for (const listener of listeners) listener();
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

export const useCalendarAddDate = (): string => useSyncExternalStore(subscribe, calendarAddDate);

const datedRoutes = new Set(['add', 'metricForm', 'eventForm', 'textForm']);

/** The params with which a route starts on the add date; nothing for routes without a date. */
export function calendarAddParams(route: string): { data: { date: string } } | undefined {
  if (!datedRoutes.has(route)) return undefined;
  const [year = '', month = '', day = ''] = calendarAddDate().split('/');
  return { data: { date: `${year}/${month.padStart(2, '0')}/${day.padStart(2, '0')}` } };
}

export function calendarAddDateLabel(dateKey: string, locale: LocaleCode): string {
  const jalali = parseJalaliDateKey(dateKey);
  if (!jalali) return dateKey;
  const date = jalaliToDate(jalali);
  if (locale !== 'fa') return formatArabicDate(date);
  const weekday = WeekDays[(date.getDay() + 1) % 7];
  return `${weekday} ${jalali.day} ${jalaliMonths[jalali.month]} ${jalali.year}`;
}
