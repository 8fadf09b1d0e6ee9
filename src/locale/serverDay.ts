import {
  type CalendarDay,
  dayNumberAt,
  dayNumberToJalali,
  jalaliToDayNumber,
  readDayNumber,
  sundayFirstWeekday,
  writeDayNumber,
} from './dayNumbers';
import { asciiDataDigits, MISSING, twoDigits } from './digits';
import {
  type DayFields,
  formatApiDateCompact,
  formatDayNumber,
  jalaliDateKey,
  parseJalaliDateKey,
} from './jalali';
import { localeValue, usesJalali } from './translate';

/**
 * A calendar day as the server writes it: "2025-03-20". Such texts compare as their days do, and no
 * time zone can move them. The empty text stands for no day; so does every text that names none.
 */
export type ServerDay = string;

const written = (dayNumber: number | undefined): ServerDay =>
  dayNumber === undefined ? '' : writeDayNumber(dayNumber);

/** The day of a server's date or date-time: its first ten characters. */
export const serverDay = (date: unknown): ServerDay => written(readDayNumber(date));

/** The phone's day at a time, today's without one. */
export const phoneDay = (time: Date = new Date()): ServerDay => writeDayNumber(dayNumberAt(time));

export function addDays(day: ServerDay, days: number): ServerDay {
  const dayNumber = readDayNumber(day);
  return written(dayNumber === undefined ? undefined : dayNumber + days);
}

/** How many days the second one is after the first; NaN where one is missing. */
export const daysBetween = (from: ServerDay, to: ServerDay): number =>
  (readDayNumber(to) ?? Number.NaN) - (readDayNumber(from) ?? Number.NaN);

export function jalaliOfDay(day: ServerDay): CalendarDay | undefined {
  const dayNumber = readDayNumber(day);
  return dayNumber === undefined ? undefined : dayNumberToJalali(dayNumber);
}

/** From Sunday 0 to Saturday 6, as routes take it. */
export const weekdayOfDay = (day: ServerDay): number =>
  sundayFirstWeekday(readDayNumber(day) ?? Number.NaN);

export const dayOfJalali = (jalali: CalendarDay): ServerDay =>
  writeDayNumber(jalaliToDayNumber(jalali));

/** The day's key in the app's calendar maps, such as 1403/12/30. */
export function dateKeyOfDay(day: ServerDay): string {
  const jalali = jalaliOfDay(day);
  return jalali ? jalaliDateKey(jalali.year, jalali.month, jalali.day) : '';
}

/** The day as forms, routes and date pickers hold it, such as 1403/01/05. */
export function dateTextOfDay(day: ServerDay): string {
  const jalali = jalaliOfDay(day);
  return jalali ? [jalali.year, ...[jalali.month, jalali.day].map(twoDigits)].join('/') : '';
}

/** The day of a key or of a date picked by the user, which may have zeros and Persian digits. */
export function dayOfDateKey(key: string | null | undefined): ServerDay {
  const jalali = parseJalaliDateKey(asciiDataDigits(key));
  if (!jalali) return '';
  const day = dayOfJalali(jalali);
  return dateKeyOfDay(day) === jalaliDateKey(jalali.year, jalali.month, jalali.day) ? day : '';
}

/**
 * The fields of the day in the user's calendar and language, such as `{ day: 'numeric', month: 'long' }`;
 * without fields the long date. Its digits stay ASCII: what shows dates turns them Persian.
 */
export function formatDay(day: ServerDay, fields?: DayFields): string {
  const dayNumber = readDayNumber(day);
  return dayNumber === undefined ? MISSING : formatDayNumber(dayNumber, fields);
}

/** As the app writes a day: "2 Jan 2027". */
export const dayText = (day: ServerDay): string =>
  formatDay(day, { day: 'numeric', month: 'short', year: 'numeric' });

/** Where the year is plain: "2 Jan". */
export const shortDayText = (day: ServerDay): string =>
  formatDay(day, { day: 'numeric', month: 'short' });

/** Where there is little room: in figures in Persian, whose months have no short names. */
export function compactDayText(date: string | null | undefined): string {
  const day = serverDay(date);
  return usesJalali() ? formatApiDateCompact(day) : day && dayText(day);
}

/** "14:05" by the phone's clock. */
export function timeOfDay(at: number | string | Date): string {
  const time = new Date(at);
  return [time.getHours(), time.getMinutes()].map(twoDigits).join(':');
}

/** "2 Jan 2027, 14:05"; nothing for what is no time. */
export function timeText(at: number | string | Date, writeDay = dayText): string {
  const time = new Date(at);
  if (Number.isNaN(time.getTime())) return '';
  return [writeDay(phoneDay(time)), timeOfDay(time)].join(localeValue('، ', ', '));
}

/**
 * "2 Jan 2027 — 9 Jan 2027". Without the mark a year and the day behind it would be read as a range of
 * numbers, and change places in Arabic.
 */
export const daysText = (from: ServerDay, to: ServerDay, writeDay = dayText): string =>
  [from, to].map((day) => writeDay(day)).join(localeValue('\u200F — ', ' — '));
