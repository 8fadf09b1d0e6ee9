import { type CalendarDay, dayNumberToGregorian, gregorianToDayNumber } from '#/locale/dayNumbers';
import { gregorianToJalali, jalaliDateKey, jalaliToGregorian, todayJalali } from '#/locale/jalali';

/** The key of the phone's day. */
export function todayDateKey(): string {
  const { year, month, dat } = todayJalali();
  return jalaliDateKey(year, month, dat);
}

/** A day key as forms and routes take it: 1403/1/6 becomes 1403/01/06. */
export const paddedDateKey = (dateKey: string): string =>
  dateKey
    .split('/')
    .map((part) => part.padStart(2, '0'))
    .join('/');

/** The phone's calendar date at a time. */
export const gregorianDay = (date: Date): CalendarDay => ({
  year: date.getFullYear(),
  month: date.getMonth() + 1,
  day: date.getDate(),
});

export function dateKeyOfGregorian(gregorian: CalendarDay): string {
  const { year, month, dat } = gregorianToJalali(gregorian);
  return jalaliDateKey(year, month, dat);
}

function dateText({ year, month, day }: CalendarDay): string {
  const twoDigits = (value: number) => String(value).padStart(2, '0');
  return `${String(year).padStart(4, '0')}-${twoDigits(month)}-${twoDigits(day)}`;
}

/** The Gregorian date of a Jalali day as the server takes it: "2025-02-19". */
export const gregorianDateParam = (jalali: {
  year: number;
  month: number;
  day: number | string;
}): string => dateText(jalaliToGregorian({ ...jalali, day: Number(jalali.day) }));

/** The day key of such a date; nothing for other texts and for days that no month has. */
export function dateKeyOfParam(date: string | null | undefined): string | undefined {
  const parts = /^(\d{4})-(\d{2})-(\d{2})$/.exec(date ?? '');
  if (!parts) return undefined;
  const [year = 0, month = 0, day = 0] = parts.slice(1).map(Number);
  const gregorian = dayNumberToGregorian(gregorianToDayNumber({ year, month, day }));
  return dateText(gregorian) === date ? dateKeyOfGregorian(gregorian) : undefined;
}
