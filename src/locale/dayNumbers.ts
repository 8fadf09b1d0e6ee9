/**
 * Both calendars as counts of days from 1 March of the year 0, so that stepping through days and
 * converting between calendars is whole-number arithmetic that no time zone can disturb.
 */
export interface CalendarDay {
  year: number;
  month: number;
  day: number;
}

const { floor } = Math;

export type CalendarMonth = Pick<CalendarDay, 'year' | 'month'>;

/** Some months later, or earlier for a number below 0; in either calendar. */
export function addMonths({ year, month }: CalendarMonth, months: number): CalendarMonth {
  const count = 12 * year + month - 1 + months;
  return { year: floor(count / 12), month: (count % 12) + 1 };
}

/** Years are counted from March here: their leap day comes last. */
export function gregorianToDayNumber({ year, month, day }: CalendarDay): number {
  const marchYear = month > 2 ? year : year - 1;
  const marchMonth = (month + 9) % 12;
  const leapDays = floor(marchYear / 4) - floor(marchYear / 100) + floor(marchYear / 400);
  return 365 * marchYear + leapDays + floor((153 * marchMonth + 2) / 5) + day - 1;
}

const DAYS_IN_400_YEARS = 146_097;
const DAYS_IN_100_YEARS = 36_524;
const DAYS_IN_4_YEARS = 1461;

export function dayNumberToGregorian(dayNumber: number): CalendarDay {
  const cycle = floor(dayNumber / DAYS_IN_400_YEARS);
  let rest = dayNumber - cycle * DAYS_IN_400_YEARS;
  // The last century of a cycle and the last year of four are a day longer than the others.
  const century = Math.min(floor(rest / DAYS_IN_100_YEARS), 3);
  rest -= century * DAYS_IN_100_YEARS;
  const four = floor(rest / DAYS_IN_4_YEARS);
  rest -= four * DAYS_IN_4_YEARS;
  const single = Math.min(floor(rest / 365), 3);
  rest -= single * 365;

  const marchMonth = floor((5 * rest + 2) / 153);
  const month = marchMonth < 10 ? marchMonth + 3 : marchMonth - 9;
  const marchYear = 400 * cycle + 100 * century + 4 * four + single;
  return {
    year: month > 2 ? marchYear : marchYear + 1,
    month,
    day: rest - floor((153 * marchMonth + 2) / 5) + 1,
  };
}

/** The day that a date names with its first ten characters, whatever follows them. */
export function readDayNumber(text: unknown): number | undefined {
  const parts = /^\s*(\d{4})-(\d\d?)-(\d\d?)(?!\d)/.exec(String(text));
  if (!parts) return undefined;
  const [year, month, day] = [Number(parts[1]), Number(parts[2]), Number(parts[3])];
  const dayNumber = gregorianToDayNumber({ year, month, day });
  // Every month has 28 days, and charts read thousands of dates.
  if (month >= 1 && month <= 12 && day >= 1 && day <= 28) return dayNumber;
  // No such day was sent: 0000-00-00 stands for none at all.
  const real = dayNumberToGregorian(dayNumber);
  return real.month === month && real.day === day ? dayNumber : undefined;
}

/** "2025-03-20" */
export function writeDayNumber(dayNumber: number): string {
  const { year, month, day } = dayNumberToGregorian(dayNumber);
  const padded = (value: number, length: number) => String(value).padStart(length, '0');
  return `${padded(year, 4)}-${padded(month, 2)}-${padded(day, 2)}`;
}

/** The phone's calendar date at a time. */
export const dayNumberAt = (time: Date): number =>
  gregorianToDayNumber({
    year: time.getFullYear(),
    month: time.getMonth() + 1,
    day: time.getDate(),
  });

/** The day's place in a week that begins on Saturday, 0 to 6. */
export const saturdayFirstWeekday = (dayNumber: number): number => (dayNumber + 4) % 7;

/** The Saturday that begins the day's week. */
export const saturdayOf = (dayNumber: number): number =>
  dayNumber - saturdayFirstWeekday(dayNumber);

/** From Sunday 0 to Saturday 6, as dates count weekdays. */
export const sundayFirstWeekday = (dayNumber: number): number => (dayNumber + 3) % 7;

/**
 * Borkowski's break years: from one to the next, leap years follow each other every four years
 * and, once in 33, after five.
 */
const FIRST_YEAR = -61;
const BREAK_YEARS = [
  9, 38, 199, 426, 686, 756, 818, 1111, 1181, 1210, 1635, 2060, 2097, 2192, 2262, 2324, 2394, 2456,
  3178,
];

const LEAP_DAYS_BEFORE_TABLE = -14;
const DAYS_BEFORE_YEAR_0 = 365 * 621 + 169;

function firstDayOfYear(year: number): number {
  let leapDays = LEAP_DAYS_BEFORE_TABLE;
  let start = FIRST_YEAR;
  let span = 0;
  for (const end of BREAK_YEARS) {
    span = end - start;
    if (year < end) break;
    leapDays += floor(span / 33) * 8 + floor((span % 33) / 4);
    start = end;
  }
  const passed = year - start;
  const cycles = floor(passed / 33);
  leapDays += cycles * 8 + floor((passed - cycles * 33 + 3) / 4);
  if (span % 33 === 4 && span - passed === 4) leapDays += 1;
  return DAYS_BEFORE_YEAR_0 + 365 * year + leapDays;
}

// Most calls ask about the year that the call before asked about.
let kept = { year: 0, first: firstDayOfYear(0), next: firstDayOfYear(1) };

function jalaliYear(year: number): typeof kept {
  if (year !== kept.year) {
    kept = { year, first: firstDayOfYear(year), next: firstDayOfYear(year + 1) };
  }
  return kept;
}

function jalaliYearOf(dayNumber: number): typeof kept {
  if (dayNumber >= kept.first && dayNumber < kept.next) return kept;
  let year = floor((dayNumber - DAYS_BEFORE_YEAR_0) / 365.2422) + 1;
  while (dayNumber < firstDayOfYear(year)) year -= 1;
  return jalaliYear(year);
}

/** Six months of 31 days come first, then months of 30. */
const daysBeforeMonth = (month: number): number => 30 * (month - 1) + Math.min(month - 1, 6);

export const jalaliToDayNumber = ({ year, month, day }: CalendarDay): number =>
  jalaliYear(year).first + daysBeforeMonth(month) + day - 1;

export function dayNumberToJalali(dayNumber: number): CalendarDay {
  const { year, first } = jalaliYearOf(dayNumber);
  const dayOfYear = dayNumber - first;
  const month = dayOfYear < 186 ? floor(dayOfYear / 31) + 1 : floor((dayOfYear - 6) / 30) + 1;
  return { year, month, day: dayOfYear - daysBeforeMonth(month) + 1 };
}

export function daysInJalaliMonth(year: number, month: number): number {
  if (month < 12) return month <= 6 ? 31 : 30;
  const { first, next } = jalaliYear(year);
  return next - first - daysBeforeMonth(12);
}
