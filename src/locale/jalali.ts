import {
  type CalendarDay,
  dayNumberAt,
  dayNumberToGregorian,
  dayNumberToJalali,
  daysInJalaliMonth,
  gregorianToDayNumber,
  jalaliToDayNumber,
  readDayNumber,
  saturdayFirstWeekday,
  saturdayOf,
} from './dayNumbers';
import { asciiDataDigits, foldDigits, MISSING, persianDateDigits, twoDigits } from './digits';
import { keepFormatters } from './formatters';
import { languages } from './languages';
import { getLocale, type LocaleCode, t, usesJalali } from './translate';

/** From 1 on, as dates count them. */
export const jalaliMonths: readonly string[] = ['', ...languages.fa.months];

// Weeks begin on Saturday.
export const WeekDays = languages.fa.weekdays;
export const AR_WEEKDAYS = languages.ar.weekdays;
export const EN_WEEKDAYS = languages.en.weekdays;

/**
 * A Jalali date as the conversions give it. What takes a date wants its day as `day`: the names
 * differ, so that a date that wasn't renamed on the way doesn't compile.
 */
export interface JalaliDate {
  year: number;
  month: number;
  dat: number;
}

export interface JalaliWeekDay extends CalendarDay {
  dateKey: string;
  dowLabel: string;
  isToday: boolean;
}

function jalaliDate(dayNumber: number): JalaliDate {
  const { year, month, day } = dayNumberToJalali(dayNumber);
  return { year, month, dat: day };
}

export const gregorianToJalali = (gregorian: CalendarDay): JalaliDate =>
  jalaliDate(gregorianToDayNumber(gregorian));

export const jalaliToGregorian = (jalali: CalendarDay): CalendarDay =>
  dayNumberToGregorian(jalaliToDayNumber(jalali));

/** The start of the day on this device: 00:00, or 01:00 where the clocks change at midnight. */
function localDate(dayNumber: number): Date {
  const { year, month, day } = dayNumberToGregorian(dayNumber);
  return new Date(year, month - 1, day);
}

export const jalaliToDate = (jalali: CalendarDay): Date => localDate(jalaliToDayNumber(jalali));

export const getDaysInJalaliMonth = ({ year, month }: { year: number; month: number }): number =>
  daysInJalaliMonth(year, month);

const todayNumber = (): number => dayNumberAt(new Date());

export const todayJalali = (): JalaliDate => jalaliDate(todayNumber());

export const addJalaliDays = (year: number, month: number, day: number, days: number): JalaliDate =>
  jalaliDate(jalaliToDayNumber({ year, month, day }) + days);

/** The key of a day in the app's calendar maps, such as 1403/1/5. */
export const jalaliDateKey = (year: number, month: number, day: number): string =>
  `${year}/${month}/${day}`;

export function parseJalaliDateKey(key: string): CalendarDay | null {
  const [year = Number.NaN, month = Number.NaN, day = Number.NaN] = key.split('/').map(Number);
  return [year, month, day].every(Number.isFinite) ? { year, month, day } : null;
}

/** From Sunday 0 to Saturday 6, as dates count weekdays, to the place in a Saturday-first week. */
export const gregorianWeekdaysToJalali = (weekday: number): number =>
  weekday >= 0 && weekday < 6 ? weekday + 1 : 0;

export function getJalaliWeekDays(year: number, month: number, day: number): JalaliWeekDay[] {
  const saturday = saturdayOf(jalaliToDayNumber({ year, month, day }));
  const today = todayNumber();
  const { weekdays, shortWeekdays, hasWeekdayLetters } = languages[getLocale()];
  return (hasWeekdayLetters ? shortWeekdays : weekdays).map((dowLabel, at) => {
    const date = dayNumberToJalali(saturday + at);
    return {
      ...date,
      dateKey: jalaliDateKey(date.year, date.month, date.day),
      dowLabel,
      isToday: saturday + at === today,
    };
  });
}

/** The number in a calendar cell: Persian counts Jalali days, the other languages Gregorian ones. */
export const displayCalendarDay = (year: number, month: number, day: number): number =>
  usesJalali() ? day : jalaliToGregorian({ year, month, day }).day;

/** Calendar labels have Persian digits in Persian and ASCII digits elsewhere. */
const calendarDigits = (value: unknown): string =>
  usesJalali() ? persianDateDigits(value) : asciiDataDigits(value);

const dateFormatter = keepFormatters(
  (locale, fields: Intl.DateTimeFormatOptions = {}) =>
    // A kept formatter would keep the time zone of its first use, so it is given dates in UTC.
    new Intl.DateTimeFormat(locale, {
      ...fields,
      calendar: 'gregory',
      numberingSystem: 'latn',
      timeZone: 'UTC',
    }),
);

/** The fields of the Gregorian date in a language, with ASCII digits. */
export const formatGregorian = (
  date: Date,
  locale: string,
  fields: Intl.DateTimeFormatOptions,
): string => {
  const day = [date.getFullYear(), date.getMonth(), date.getDate()] as const;
  const time = [date.getHours(), date.getMinutes(), date.getSeconds()] as const;
  // iPhones write the language's own digits, whatever they are asked for.
  return foldDigits(dateFormatter(locale, fields).format(Date.UTC(...day, ...time)));
};

/** What to show of a day; months and weekdays by their names. */
export interface DayFields {
  weekday?: 'long' | 'short';
  day?: 'numeric';
  month?: 'long' | 'short';
  year?: 'numeric';
}

const LONG_DATE: DayFields = {
  weekday: 'long',
  day: 'numeric',
  month: 'long',
  year: 'numeric',
};

/** The Gregorian date in English, or in Arabic for the other languages. */
export const formatArabicDate = (
  date: Date,
  fields: Intl.DateTimeFormatOptions = LONG_DATE,
): string => formatGregorian(date, languages[getLocale()].tag, fields);

const SHORT_DATE: Intl.DateTimeFormatOptions = {
  year: 'numeric',
  month: '2-digit',
  day: '2-digit',
};

/** The short date of a server date (2024-03-20, a time may follow). */
export function formatApiDateCompact(
  text: string | null | undefined,
  locale: LocaleCode = getLocale(),
): string {
  const iso = /^\d{4}-\d\d-\d\d/.exec(text ?? '')?.[0];
  if (!iso) return text ?? '';
  const dayNumber = readDayNumber(iso);
  if (dayNumber === undefined) return MISSING;
  const { isoDates, tag } = languages[locale];
  if (usesJalali(locale)) {
    const { year, month, day } = dayNumberToJalali(dayNumber);
    const parts = [year, ...[month, day].map(twoDigits)];
    return calendarDigits(parts.join('/'));
  }
  if (isoDates) return iso;
  try {
    return formatGregorian(localDate(dayNumber), tag, SHORT_DATE);
  } catch {
    return iso; // Some phones lack a formatter for the language.
  }
}

/**
 * The fields of a day in the user's calendar and language, all of them by default. Their digits stay
 * ASCII: what shows dates turns them Persian.
 */
export function formatDayNumber(dayNumber: number, fields: DayFields = LONG_DATE): string {
  if (!usesJalali()) return formatArabicDate(localDate(dayNumber), fields);
  const { year, month, day } = dayNumberToJalali(dayNumber);
  return [
    fields.weekday && WeekDays[saturdayFirstWeekday(dayNumber)],
    fields.day && day,
    fields.month && jalaliMonths[month],
    fields.year && year,
  ]
    .filter(Boolean)
    .join(' ');
}

/** The long date of a day key. */
export function formatJalaliDateKeyDisplay(key: string): string {
  const date = key.split('/').length === 3 ? parseJalaliDateKey(key) : null;
  return date ? formatDayNumber(jalaliToDayNumber(date)) : key;
}

/** Weeks begin on Monday, and the first one of a year holds its first Thursday. */
function isoWeekNumber(dayNumber: number): number {
  const monday = dayNumber - ((saturdayFirstWeekday(dayNumber) + 5) % 7);
  const thursday = monday + 3;
  const { year } = dayNumberToGregorian(thursday);
  const firstOfYear = gregorianToDayNumber({ year, month: 1, day: 1 });
  return Math.floor((thursday - firstOfYear) / 7) + 1;
}

/** "Week 12" for a server date; "—" for what is none. */
export function formatWeekOfYearFromISO(text: string | null | undefined): string {
  const dayNumber = readDayNumber(text);
  if (dayNumber === undefined) return MISSING;
  return t('native.nd09f932c4e2a', { p0: calendarDigits(isoWeekNumber(dayNumber)) });
}

/** The label of the very day given; callers pass the day on which a week begins. */
export function formatWeekStartJalali(text: string | null | undefined): string {
  const dayNumber = readDayNumber(text);
  if (dayNumber === undefined) return MISSING;
  if (!usesJalali()) {
    try {
      return formatArabicDate(localDate(dayNumber));
    } catch {
      return MISSING;
    }
  }
  const { month, day } = dayNumberToJalali(dayNumber);
  const weekday = WeekDays[saturdayFirstWeekday(dayNumber)];
  return `${weekday} ${calendarDigits(day)} ${jalaliMonths[month]}`;
}

/** The header of a month view; elsewhere than in Persian it names the month of the given day. */
export function formatViewMonthLabel(year: number, month: number, day = 15): string {
  if (usesJalali()) return `${jalaliMonths[month] ?? ''}\n${calendarDigits(year)}`.trim();
  return formatArabicDate(jalaliToDate({ year, month, day }), { month: 'long', year: 'numeric' });
}
