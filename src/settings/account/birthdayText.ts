import { dayText, jalaliOfDay, type ServerDay } from '#/locale/serverDay';
import { type LocaleCode, t, usesJalali } from '#/locale/translate';
import { jalaliMonthDisplay } from './drumDate';

/** The day in the Jalali calendar, in which birthdays are chosen: "9 Mordad 1370". */
export function birthdayText(birthday: ServerDay, locale: LocaleCode): string {
  const jalali = jalaliOfDay(birthday);
  if (!jalali) return t('auditFixes.dateUnset');
  return [jalali.day, jalaliMonthDisplay(jalali.month, locale), jalali.year].join(' ');
}

/** The same day in the calendar of everybody who doesn't count by that one. */
export const otherCalendarText = (birthday: ServerDay, locale: LocaleCode): string | undefined =>
  birthday && !usesJalali(locale) ? dayText(birthday) : undefined;
