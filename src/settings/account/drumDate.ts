import { formatPickerDate } from '#/design/calendar/pickerDate';
import type { CalendarDay } from '#/locale/dayNumbers';
import { getDaysInJalaliMonth } from '#/locale/jalali';
import { languages } from '#/locale/languages';
import type { LocaleCode } from '#/locale/translate';
import { clamp } from '#/platform/clamp';

/** The name of a Jalali month in a language; nothing for a month that there isn't. */
export const jalaliMonthDisplay = (month: number, locale: LocaleCode): string =>
  languages[locale].months[month - 1] ?? '';

/** What the drum shows of a day: the nearest one that it has. */
export function readDrumDate(value: string, minYear: number, maxYear: number): CalendarDay {
  const [givenYear, givenMonth, givenDay] = value.split('/').map(Number);
  const year = clamp(givenYear || minYear, minYear, maxYear);
  const month = clamp(givenMonth || 1, 1, 12);
  return { year, month, day: clamp(givenDay || 1, 1, getDaysInJalaliMonth({ year, month })) };
}

/** The day after one wheel was turned; a month that is shorter takes its last one. */
export function turnDrum(shown: CalendarDay, turned: Partial<CalendarDay>): string {
  const { year, month, day } = { ...shown, ...turned };
  return formatPickerDate(year, month, Math.min(day, getDaysInJalaliMonth({ year, month })));
}
