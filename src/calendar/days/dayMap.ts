import { recordsOf } from '#/backend/api/readers';
import type { CalendarDayItem, WorkoutRecord } from '#/backend/types';
import { jalaliDateKey } from '#/locale/jalali';

/** The calendar's days by their keys, such as 1403/7/5. */
export type CalendarDayMap = ReadonlyMap<string, CalendarDayItem>;

/** The key of a day; nothing for the blank cells before the first one. */
export function getCalendarDateKey(item: CalendarDayItem | null | undefined): string | undefined {
  if (!item?.day || item.day === '-') return undefined;
  return jalaliDateKey(Number(item.year), Number(item.month), Number(item.day));
}

export function buildDayMap(items: readonly CalendarDayItem[]): CalendarDayMap {
  const days = new Map<string, CalendarDayItem>();
  for (const item of items) {
    const key = getCalendarDateKey(item);
    if (key) days.set(key, item);
  }
  return days;
}

export const getDayWorkouts = (item: CalendarDayItem | null | undefined): WorkoutRecord[] =>
  recordsOf(item?.extra?.workouts);
