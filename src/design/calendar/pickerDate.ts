import type { CalendarDay } from '#/locale/dayNumbers';
import { asciiDataDigits, twoDigits } from '#/locale/digits';
import {
  formatArabicDate,
  getDaysInJalaliMonth,
  gregorianToJalali,
  gregorianWeekdaysToJalali,
  jalaliMonths,
  jalaliToDate,
  jalaliToGregorian,
  todayJalali,
  WeekDays,
} from '#/locale/jalali';
import { clamp } from '#/platform/clamp';

/** A Jalali date such as 1403/5/2; what is missing comes from today, what is too high is lowered. */
export function parsePickerDate(text: string): CalendarDay {
  const today = todayJalali();
  const parts = asciiDataDigits(text).split('/');
  const part = (at: number, fallback: number): number => {
    const number = Number.parseInt(parts[at] ?? '', 10);
    return Number.isNaN(number) ? fallback : number;
  };
  const year = part(0, today.year);
  const month = clamp(part(1, today.month), 1, 12);
  const day = clamp(part(2, today.dat), 1, getDaysInJalaliMonth({ year, month }));
  return { year, month, day };
}

export const formatPickerDate = (year: number, month: number, day: number): string =>
  `${year}/${twoDigits(month)}/${twoDigits(day)}`;

/** The years or days to choose from; never none, also where the last comes before the first. */
export const numbersBetween = (first: number, last: number): string[] =>
  Array.from({ length: Math.max(1, last - first + 1) }, (_, at) => String(first + at));

/** What the wheels show and how their date is read: one calendar for Persian, one for the others. */
export interface WheelCalendar {
  /** The wheels' date for a Jalali one, and back. */
  fromJalali(date: CalendarDay): CalendarDay;
  toJalali(date: CalendarDay): CalendarDay;
  daysInMonth(year: number, month: number): number;
  /** Twelve of them. */
  monthNames(): string[];
  weekdayName(date: CalendarDay): string;
  /** Of the year wheel, where the caller has no say in them. */
  years?: [first: number, last: number];
}

const same = (date: CalendarDay): CalendarDay => date;

export const jalaliWheels: WheelCalendar = {
  fromJalali: same,
  toJalali: same,
  daysInMonth: (year, month) => getDaysInJalaliMonth({ year, month }),
  monthNames: () => jalaliMonths.slice(1),
  weekdayName: (date) => WeekDays[gregorianWeekdaysToJalali(jalaliToDate(date).getDay())] ?? '',
};

export const gregorianWheels: WheelCalendar = {
  fromJalali: jalaliToGregorian,
  toJalali(date) {
    const { year, month, dat } = gregorianToJalali(date);
    return { year, month, day: dat };
  },
  daysInMonth: (year, month) => new Date(year, month, 0).getDate(),
  monthNames: () =>
    Array.from({ length: 12 }, (_, month) =>
      formatArabicDate(new Date(2024, month, 1), { month: 'long' }),
    ),
  weekdayName: ({ year, month, day }) =>
    formatArabicDate(new Date(year, month - 1, day), { weekday: 'long' }),
  years: [1990, 2045],
};
