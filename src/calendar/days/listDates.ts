/*
 * Turns dates into the headings and keys of a calendar list grouped by weeks. One helper picks the
 * words for the locale's calendar, and the labels of days and weeks are put together from them.
 * The week key skips the locale, so it stays the same when the language changes.
 */
import {
  dayNumberAt,
  dayNumberToGregorian,
  dayNumberToJalali,
  saturdayOf,
} from '#/locale/dayNumbers';
import { persianDateDigits } from '#/locale/digits';
import { formatGregorian, jalaliMonths, WeekDays } from '#/locale/jalali';
import { isRtlLocale, type LocaleCode, usesJalali } from '#/locale/translate';
import { leftToRight } from '#/workout-model/digits';

interface DateWords {
  weekday: string;
  day: string;
  month: string;
}

/** The words of a date: Jalali in Persian, Gregorian in the other languages. */
function dateWords(date: Date, locale: LocaleCode): DateWords {
  if (usesJalali(locale)) {
    const { month, day } = dayNumberToJalali(dayNumberAt(date));
    // getDay counts from Sunday as 0 while WeekDays begins with Saturday, hence the shift: Tuesday
    // is 2 and becomes 3, Saturday is 6 and wraps to 0.
    return {
      weekday: WeekDays[(date.getDay() + 1) % 7] ?? '',
      day: persianDateDigits(day),
      month: jalaliMonths[month] ?? '',
    };
  }
  return {
    weekday: formatGregorian(date, locale, { weekday: 'short' }),
    day: String(date.getDate()),
    month: formatGregorian(date, locale, { month: 'short' }),
  };
}

export function calendarListDateParts(
  date: Date,
  locale: LocaleCode,
): Pick<DateWords, 'weekday' | 'day'> {
  const { weekday, day } = dateWords(date, locale);
  return { weekday, day };
}

export function calendarListDate(date: Date, locale: LocaleCode): string {
  const { weekday, day } = dateWords(date, locale);
  return `${weekday} ${day}`;
}

/** Names the week by the Saturday that it begins with. */
export function calendarListWeekKey(date: Date): string {
  // Friday 5 April 2024 goes back to "2024-3-30". Without padding, such keys don't sort as text in
  // the order of their dates.
  const { year, month, day } = dayNumberToGregorian(saturdayOf(dayNumberAt(date)));
  return `${year}-${month}-${day}`;
}

/** "Mar – Apr · 30–5" for the days of a week from the first to the last one shown. */
export function calendarListWeekTitle(first: Date, last: Date, locale: LocaleCode): string {
  const [from, to] = [dateWords(first, locale), dateWords(last, locale)];
  const months = from.month === to.month ? from.month : `${from.month} – ${to.month}`;
  // One number is shown when both dates are the same instant; otherwise the range is written out.
  const days = first.getTime() === last.getTime() ? from.day : `${from.day}–${to.day}`;
  // Persian puts the days before the month. The range is isolated as left to right, or its two
  // ends could swap places within right-to-left text.
  if (usesJalali(locale)) return `${leftToRight(days)} ${months}`;
  return `${months} · ${isRtlLocale(locale) ? leftToRight(days) : days}`;
}
