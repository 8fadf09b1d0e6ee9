import type { CalendarGridCell } from '#/design/calendar/XeltoraCalendar';
import {
  addMonths,
  type CalendarMonth,
  dayNumberToJalali,
  gregorianToDayNumber,
  jalaliToDayNumber,
  saturdayFirstWeekday,
} from '#/locale/dayNumbers';
import {
  type JalaliDate,
  jalaliDateKey,
  jalaliToGregorian,
  parseJalaliDateKey,
} from '#/locale/jalali';
import { type LocaleCode, usesJalali } from '#/locale/translate';
import type { CalendarDayMap } from '../days/dayMap';
import { dayMarkers, dayStatus } from '../days/dayStatus';

/** The first and the last day of a month, as day numbers. */
interface DaySpan {
  first: number;
  last: number;
}

/** The month that a day lies in: a Jalali one in Persian, else a Gregorian one. */
export function monthAround(dateKey: string, today: JalaliDate, locale: LocaleCode): DaySpan {
  const day = parseJalaliDateKey(dateKey) ?? { ...today, day: today.dat };
  const [month, toDayNumber]: [CalendarMonth, typeof jalaliToDayNumber] = usesJalali(locale)
    ? [day, jalaliToDayNumber]
    : [jalaliToGregorian(day), gregorianToDayNumber];
  const startOf = ({ year, month: number }: CalendarMonth) =>
    toDayNumber({ year, month: number, day: 1 });
  return { first: startOf(month), last: startOf(addMonths(month, 1)) - 1 };
}

interface MonthDays extends DaySpan {
  dayByKey: CalendarDayMap;
  today: JalaliDate;
  locale: LocaleCode;
}

/** The days of a month, between the blanks that fill its first and its last week. */
export function monthCells({ first, last, dayByKey, today, locale }: MonthDays) {
  const todayKey = jalaliDateKey(today.year, today.month, today.dat);
  const cells = blanks('pad', saturdayFirstWeekday(first));
  for (let dayNumber = first; dayNumber <= last; dayNumber += 1) {
    const { year, month, day } = dayNumberToJalali(dayNumber);
    const key = jalaliDateKey(year, month, day);
    const item = dayByKey.get(key);
    cells.push({
      key,
      day: dayNumber - first + 1,
      today: key === todayKey,
      // A Gregorian month may reach into a Jalali one that isn't loaded yet.
      muted: item === undefined && !usesJalali(locale),
      workouts: dayMarkers(dayStatus(item, today)),
    });
  }
  return cells.concat(blanks('end', 6 - saturdayFirstWeekday(last)));
}

const blanks = (name: string, count: number): CalendarGridCell[] =>
  Array.from({ length: count }, (_, at) => ({ key: `${name}-${at}`, day: '', muted: true }));
