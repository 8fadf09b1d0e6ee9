import type { CalendarDayItem } from '#/backend/types';
import {
  type CalendarDay,
  dayNumberToJalali,
  jalaliToDayNumber,
  saturdayOf,
} from '#/locale/dayNumbers';
import { jalaliDateKey } from '#/locale/jalali';
import type { CalendarDayMap } from '../days/dayMap';

export interface CalendarWeekEntry {
  dateKey: string;
  item: CalendarDayItem;
}

/** The Saturday that begins the week of a Jalali day, as a day number. */
export const weekStart = (day: CalendarDay): number => saturdayOf(jalaliToDayNumber(day));

export function dateKeyOf(dayNumber: number): string {
  const { year, month, day } = dayNumberToJalali(dayNumber);
  return jalaliDateKey(year, month, day);
}

/** The seven days from a Saturday on. What isn't loaded yet stands there as pending. */
export const buildWeekEntries = (saturday: number, days: CalendarDayMap): CalendarWeekEntry[] =>
  Array.from({ length: 7 }, (_, at) => {
    const date = dayNumberToJalali(saturday + at);
    const dateKey = jalaliDateKey(date.year, date.month, date.day);
    const pending = { ...date, dayOfWeek: (at + 6) % 7, extra: {}, calendarPending: true };
    return { dateKey, item: days.get(dateKey) ?? pending };
  });
