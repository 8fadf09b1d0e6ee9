import { jalaliOfDay, phoneDay, type ServerDay, serverDay, weekdayOfDay } from '#/locale/serverDay';

/** A date as the routes that open a day's workout or event take it. */
export interface DayInfo {
  JYear: number;
  JMonth: number;
  JDay: number;
  /** 0 is Sunday. */
  dayOfWeek: number;
}

/** The time of day of a text that names an instant. Midnight is how a day is written as one. */
const INSTANT = /[T ](?!00:00)\d\d:\d\d\S*(?:Z|[+-]\d\d:?\d\d)$/;

/** A text means the day that it names; an instant is on the phone's day. */
export function dayMeant(date: string | number | Date | null | undefined): ServerDay {
  if (date == null) return '';
  if (typeof date === 'string' && !INSTANT.test(date.trim())) return serverDay(date);
  const time = new Date(date);
  return Number.isNaN(time.getTime()) ? '' : phoneDay(time);
}

export function giveDayInfo(date: string | number | Date | null | undefined): DayInfo | undefined {
  const day = dayMeant(date);
  const jalali = jalaliOfDay(day);
  if (!jalali) return undefined;
  const { year, month, day: dayOfMonth } = jalali;
  return { JYear: year, JMonth: month, JDay: dayOfMonth, dayOfWeek: weekdayOfDay(day) };
}

/** The same as the routes of a workout or an event name it; nothing where there is no day. */
export function routeDay(date: Parameters<typeof giveDayInfo>[0]) {
  const { JYear: year, JMonth: month, JDay: day, dayOfWeek } = giveDayInfo(date) ?? {};
  return { year, month, day, dayOfWeek };
}
