import type { CalendarDay } from '#/locale/dayNumbers';
import { twoDigits } from '#/locale/digits';
import { getDaysInJalaliMonth, jalaliMonths } from '#/locale/jalali';
import type { LocaleCode } from '#/locale/translate';
import { clamp } from '#/platform/clamp';

const months: Partial<Record<string, readonly string[]>> = {
  en: [
    ...['Farvardin', 'Ordibehesht', 'Khordad', 'Tir', 'Mordad', 'Shahrivar'],
    ...['Mehr', 'Aban', 'Azar', 'Dey', 'Bahman', 'Esfand'],
  ],
  ar: [
    ...['فروردين', 'أرديبهشت', 'خرداد', 'تير', 'مرداد', 'شهريور'],
    ...['مهر', 'آبان', 'آذر', 'دي', 'بهمن', 'إسفند'],
  ],
};

/** The name of a Jalali month in a language; nothing for a month that there isn't. */
export const jalaliMonthDisplay = (month: number, locale: LocaleCode): string =>
  (months[locale] ?? jalaliMonths.slice(1))[month - 1] ?? '';

/** A day of the drum, such as "1370/05/09". */
const written = ({ year, month, day }: CalendarDay): string =>
  `${year}/${twoDigits(month)}/${twoDigits(day)}`;

/** What the drum shows of a day: the nearest one that it has. */
export function readDrumDate(value: string, minYear: number, maxYear: number): CalendarDay {
  const [givenYear, givenMonth, givenDay] = value.split('/').map(Number);
  const year = clamp(givenYear || minYear, minYear, maxYear);
  const month = clamp(givenMonth || 1, 1, 12);
  return { year, month, day: clamp(givenDay || 1, 1, getDaysInJalaliMonth({ year, month })) };
}

/** The day after one wheel was turned; a month that is shorter takes its last one. */
export function turnDrum(shown: CalendarDay, turned: Partial<CalendarDay>): string {
  const next = { ...shown, ...turned };
  return written({ ...next, day: Math.min(next.day, getDaysInJalaliMonth(next)) });
}
