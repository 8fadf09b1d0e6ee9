import { dateKeyOfDay, dayOfJalali, phoneDay, serverDay } from '#/locale/serverDay';

/** The key of the phone's day. */
export const todayDateKey = (): string => dateKeyOfDay(phoneDay());

/** A day key as forms and routes take it: 1403/1/6 becomes 1403/01/06. */
export const paddedDateKey = (dateKey: string): string =>
  dateKey
    .split('/')
    .map((part) => part.padStart(2, '0'))
    .join('/');

/** The Gregorian date of a Jalali day as the server takes it: "2025-02-19". */
export const gregorianDateParam = (jalali: {
  year: number;
  month: number;
  day: number | string;
}): string => dayOfJalali({ ...jalali, day: Number(jalali.day) });

/** The day key of such a date; nothing for other texts and for days that no month has. */
export const dateKeyOfParam = (date: string | null | undefined): string | undefined =>
  date && serverDay(date) === date ? dateKeyOfDay(date) : undefined;
