import type { CalendarDay } from '#/locale/dayNumbers';
import { jalaliToDayNumber, saturdayFirstWeekday } from '#/locale/dayNumbers';
import { asciiDataDigits } from '#/locale/digits';
import { formatArabicDate } from '#/locale/jalali';
import type { LocaleCode } from '#/locale/translate';
import {
  formatPickerDate,
  gregorianWheels,
  jalaliWheels,
  parsePickerDate,
  type WheelCalendar,
} from './pickerDate';
import { PERSIAN_WEEKDAYS } from './weekdayLabels';

/** The calendar of a language, in which the date sheet holds its date. */
export interface SheetCalendar extends WheelCalendar {
  firstYear: number;
  lastYear: number;
  weekdays(): string[];
  /** How many cells stay empty before the first day of a month. */
  blanksBefore(year: number, month: number): number;
}

/** Seven days of June 2026, beginning with a Saturday or a Monday. */
const weekdaysFrom = (day: number): string[] =>
  Array.from({ length: 7 }, (_, at) =>
    formatArabicDate(new Date(2026, 5, day + at), { weekday: 'short' }),
  );

export function sheetCalendar(locale: LocaleCode): SheetCalendar {
  const persian = locale === 'fa';
  const english = locale === 'en';
  const calendar = persian ? jalaliWheels : gregorianWheels;
  return {
    ...calendar,
    firstYear: persian ? 1370 : 1990,
    lastYear: persian ? 1420 : 2040,
    weekdays: () => (persian ? PERSIAN_WEEKDAYS : weekdaysFrom(english ? 8 : 6)),
    blanksBefore(year, month) {
      const first = jalaliToDayNumber(calendar.toJalali({ year, month, day: 1 }));
      const afterSaturday = saturdayFirstWeekday(first);
      return english ? (afterSaturday + 5) % 7 : afterSaturday;
    },
  };
}

/** The sheet's date for a Jalali one such as 1403/5/2; today for anything else. */
export function openDateSheet(calendar: SheetCalendar, value: string): CalendarDay {
  const written = /^\d+\/\d+\/\d+$/.test(asciiDataDigits(value).trim());
  return calendar.fromJalali(parsePickerDate(written ? value : ''));
}

export function dateSheetAnswer(calendar: SheetCalendar, picked: CalendarDay): string {
  const { year, month, day } = calendar.toJalali(picked);
  return formatPickerDate(year, month, day);
}

/** Another year, month or day; a shorter month takes its last day. */
export function changePickedDate(
  calendar: SheetCalendar,
  picked: CalendarDay,
  part: Partial<CalendarDay>,
): CalendarDay {
  const date = { ...picked, ...part };
  return { ...date, day: Math.min(date.day, calendar.daysInMonth(date.year, date.month)) };
}
