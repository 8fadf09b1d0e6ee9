import { rangeOf } from '#/design/kit/plot';
import {
  addMonths,
  dayNumberAt,
  dayNumberToGregorian,
  dayNumberToJalali,
  gregorianToDayNumber,
  readDayNumber,
  saturdayOf,
  writeDayNumber,
} from '#/locale/dayNumbers';
import { MISSING, persianDateDigits } from '#/locale/digits';
import { formatDayNumber } from '#/locale/jalali';
import { daysText, phoneDay, type ServerDay } from '#/locale/serverDay';
import { t, usesJalali } from '#/locale/translate';

/**
 * Charts count in milliseconds, and a day stands at its midnight in UTC: whatever the phone's time
 * zone, a reading keeps the day that the server gave it.
 */
export const DAY_MS = 86_400_000;

const EPOCH = gregorianToDayNumber({ year: 1970, month: 1, day: 1 });

const timeOf = (dayNumber: number): number => (dayNumber - EPOCH) * DAY_MS;

const dayNumberOf = (time: number): number => Math.floor(time / DAY_MS) + EPOCH;

/** Whether there is a day at the time at all. */
const isTime = (time: number): boolean => Math.abs(time) <= 8.64e15;

/** Where the day of a server's date or date-time stands; NaN for what names none. */
export function chartTime(date: unknown): number {
  const day = String(date).slice(0, 10);
  return timeOf((/^\d{4}-\d\d-\d\d$/.test(day) && readDayNumber(day)) || Number.NaN);
}

/** The day of a time; the empty text where there is none. */
export const chartDay = (time: number): ServerDay =>
  isTime(time) ? writeDayNumber(dayNumberOf(time)) : '';

/** Where the phone's own day stands at a time. */
export const calendarDayTimestamp = (time: number = Date.now()): number =>
  timeOf(dayNumberAt(new Date(time)));

/** What charts add up by: the numbers of the first and the last day of the period around a day. */
const PERIODS = {
  day: (day) => [day, day],
  // Weeks begin on Saturday.
  week: (day) => [saturdayOf(day), saturdayOf(day) + 6],
  month: (day) => {
    const date = dayNumberToGregorian(day);
    const next = { ...addMonths(date, 1), day: 1 };
    return [day - date.day + 1, gregorianToDayNumber(next) - 1];
  },
} satisfies Record<string, (day: number) => [first: number, last: number]>;

export type ChartGrouping = keyof typeof PERIODS;

export const WORKOUT_GROUP_BY_OPTIONS = Object.keys(PERIODS) as ChartGrouping[];

/** The grouping that a stored setting names; weeks where charts know none of that name. */
export const chartGrouping = (stored: unknown): ChartGrouping =>
  WORKOUT_GROUP_BY_OPTIONS.find((group) => group === stored) ?? 'week';

export const groupingName = (group: ChartGrouping): string =>
  t(`charts.pmcSettings.groupBy.${group}`);

/** The first and the last day of the period that a time lies in. */
export function chartPeriod(time: number, group: ChartGrouping): [first: number, last: number] {
  const [first, last] = PERIODS[group](dayNumberOf(time));
  return [timeOf(first), timeOf(last)];
}

export interface ChartDates {
  start?: ServerDay | null;
  end?: ServerDay | null;
}

/**
 * Whether a period reaches beyond the days that were read, or beyond today: what was added up of it is
 * then less than the whole. Where days aren't known it counts as whole, and so does a single day.
 */
export function isCut(
  { startDate, endDate }: { startDate?: ServerDay; endDate?: ServerDay },
  { start, end }: ChartDates = {},
): boolean {
  if (startDate === endDate) return false;
  const isOpen = end && endDate && (endDate > end || endDate > phoneDay());
  return Boolean((start && startDate && startDate < start) || isOpen);
}

/** "3 Jul", with the year when asked; in Persian the Jalali day with Persian digits. */
export function chartDate(time: number, withYear = false): string {
  if (!isTime(time)) return MISSING;
  const year = withYear ? ({ year: 'numeric' } as const) : undefined;
  try {
    const text = formatDayNumber(dayNumberOf(time), { day: 'numeric', month: 'short', ...year });
    return usesJalali() ? persianDateDigits(text) : text;
  } catch {
    return chartDay(time); // Some phones lack a formatter for the language.
  }
}

export const chartDateRange = (start: number, end: number): string =>
  daysText(chartDay(start), chartDay(end));

/** In the calendar of the user's language. */
function calendarDate(time: number) {
  const day = dayNumberOf(time);
  return usesJalali() ? dayNumberToJalali(day) : dayNumberToGregorian(day);
}

/** Day and month as numbers, such as 3/7, in the calendar of the user's language. */
export function formatTimestampDayMonth(time: number): string {
  if (!isTime(time)) return MISSING;
  const { day, month } = calendarDate(time);
  return `${day}/${month}`;
}

/** Month and year, such as 7/2026, for what goes on over years. */
export function formatTimestampMonth(time: number): string {
  if (!isTime(time)) return MISSING;
  const { month, year } = calendarDate(time);
  return `${month}/${year}`;
}

const YEAR = 366 * DAY_MS;

/** In more than a year a day and its month would come twice. */
export function isOverYear(times: readonly number[]): boolean {
  const [first, last] = rangeOf(times);
  return last - first > YEAR;
}

type WriteDate = (time: number) => string;

/** For days along an axis. */
export const axisDateFormat = (times: readonly number[]): WriteDate =>
  isOverYear(times) ? formatTimestampMonth : formatTimestampDayMonth;

/** For one of them that is read alone. */
export const singleDateFormat = (times: readonly number[]): WriteDate =>
  isOverYear(times) ? (time) => chartDate(time, true) : formatTimestampDayMonth;
