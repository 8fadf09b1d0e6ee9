import {
  addMonths,
  type CalendarDay,
  type CalendarMonth,
  dayNumberToJalali,
  gregorianToDayNumber,
} from '#/locale/dayNumbers';
import {
  getDaysInJalaliMonth,
  getJalaliWeekDays,
  jalaliToGregorian,
  parseJalaliDateKey,
} from '#/locale/jalali';
import { usesJalali } from '#/locale/translate';
import { gregorianDateParam } from '../days/dayKeys';

/** The key of a Jalali month, such as 1403/7. */
export const calendarMonthKey = ({ year, month }: CalendarMonth): string => `${year}/${month}`;

/** The Gregorian dates of the month's first and last day, as the server takes them. */
export const calendarMonthRange = (month: CalendarMonth): { start: string; end: string } => ({
  start: gregorianDateParam({ ...month, day: 1 }),
  end: gregorianDateParam({ ...month, day: getDaysInJalaliMonth(month) }),
});

/** Each month once, in the order of first appearance. */
export function distinctMonths(days: readonly CalendarMonth[]): CalendarMonth[] {
  const months = new Map<string, CalendarMonth>();
  for (const { year, month } of days) {
    const key = calendarMonthKey({ year, month });
    if (!months.has(key)) months.set(key, { year, month });
  }
  return [...months.values()];
}

/** The months that a day and the rest of its week lie in, the day's own first. */
export function calendarVisibleMonths(dateKey: string): CalendarMonth[] {
  const day = parseJalaliDateKey(dateKey);
  return day ? distinctMonths([day, ...getJalaliWeekDays(day.year, day.month, day.day)]) : [];
}

/** The Jalali months that the Gregorian month around a day reaches into. */
export function gregorianMonthSpan(dateKey: string): CalendarMonth[] {
  const day = parseJalaliDateKey(dateKey);
  if (!day) return [];
  const month = jalaliToGregorian(day);
  const first = gregorianToDayNumber({ ...month, day: 1 });
  const next = gregorianToDayNumber({ ...addMonths(month, 1), day: 1 });
  return distinctMonths([first, next - 1].map(dayNumberToJalali));
}

/**
 * The first day of another month, by the calendar of the language. In the current month that is
 * today.
 */
export function stepMonths(from: CalendarDay, months: number, today: CalendarDay): CalendarDay {
  const jalali = usesJalali();
  const inCalendar = (day: CalendarDay) => (jalali ? day : jalaliToGregorian(day));
  const { year, month } = addMonths(inCalendar(from), months);
  const now = inCalendar(today);
  if (now.year === year && now.month === month) return today;
  const first = { year, month, day: 1 };
  return jalali ? first : dayNumberToJalali(gregorianToDayNumber(first));
}
