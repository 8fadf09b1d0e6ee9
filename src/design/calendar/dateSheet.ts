import type { CalendarDay } from '#/locale/dayNumbers';
import { jalaliToDayNumber, saturdayFirstWeekday } from '#/locale/dayNumbers';
import { asciiDataDigits } from '#/locale/digits';
import { formatArabicDate } from '#/locale/jalali';
import { languages } from '#/locale/languages';
import { type LocaleCode, usesJalali } from '#/locale/translate';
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
  /** Nothing before it is offered. */
  firstDay?: CalendarDay;
  firstYear: number;
  lastYear: number;
  weekdays(): readonly string[];
  /** How many cells stay empty before the first day of a month. */
  blanksBefore(year: number, month: number): number;
}

/** Seven days of June 2026, beginning with a Saturday or a Monday. */
const weekdaysFrom = (day: number): string[] =>
  Array.from({ length: 7 }, (_, at) =>
    formatArabicDate(new Date(2026, 5, day + at), { weekday: 'short' }),
  );

/** `first` is a Jalali date such as 1399/1/1. */
export function sheetCalendar(locale: LocaleCode, first?: string): SheetCalendar {
  const jalali = usesJalali(locale);
  const fromMonday = languages[locale].firstWeekday === 1;
  const calendar = jalali ? jalaliWheels : gregorianWheels;
  const firstDay = first ? calendar.fromJalali(parsePickerDate(first)) : undefined;
  return {
    ...calendar,
    firstDay,
    firstYear: firstDay?.year ?? (jalali ? 1370 : 1990),
    lastYear: jalali ? 1420 : 2040,
    weekdays: () => (jalali ? PERSIAN_WEEKDAYS : weekdaysFrom(fromMonday ? 8 : 6)),
    blanksBefore(year, month) {
      const first = jalaliToDayNumber(calendar.toJalali({ year, month, day: 1 }));
      const afterSaturday = saturdayFirstWeekday(first);
      return fromMonday ? (afterSaturday + 5) % 7 : afterSaturday;
    },
  };
}

/** The sheet's date for a Jalali one such as 1403/5/2; today for anything else. */
export function openDateSheet(calendar: SheetCalendar, value: string): CalendarDay {
  const written = /^\d+\/\d+\/\d+$/.test(asciiDataDigits(value).trim());
  return notBeforeFirst(calendar, calendar.fromJalali(parsePickerDate(written ? value : '')));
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
  const day = Math.min(date.day, calendar.daysInMonth(date.year, date.month));
  return notBeforeFirst(calendar, { ...date, day });
}

const order = ({ year, month, day }: CalendarDay): number => (year * 12 + month) * 31 + day;

export const isBeforeFirst = ({ firstDay }: SheetCalendar, date: CalendarDay): boolean =>
  firstDay !== undefined && order(date) < order(firstDay);

const notBeforeFirst = (calendar: SheetCalendar, date: CalendarDay): CalendarDay =>
  (isBeforeFirst(calendar, date) && calendar.firstDay) || date;
