import { addDays, dateTextOfDay, dayOfDateKey, phoneDay, type ServerDay } from '#/locale/serverDay';

/** The days between which peaks are compared. */
export interface CurveDateRange {
  start: ServerDay;
  end: ServerDay;
}

/** The server's day for a date from the date wheel, such as 1403/01/01; empty for what is no date. */
export const formatDateForApi = (picked: string): ServerDay => dayOfDateKey(picked);

/** The same day for the date wheel. */
export const isoToJalaliPicker = (day: ServerDay): string => dateTextOfDay(day);

/** The last days of the phone's calendar, with today. */
export function profileCurveRange(days = 90, now: Date | number = new Date()): CurveDateRange {
  const end = phoneDay(new Date(now));
  return { start: addDays(end, -days), end };
}
