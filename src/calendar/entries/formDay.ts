import { compactDayText, dateTextOfDay, dayOfDateKey, phoneDay } from '#/locale/serverDay';

/** The day of a form as forms and routes hold it, such as 1403/01/05; today when none is given. */
export const formDay = (date?: string | null): string =>
  dateTextOfDay(dayOfDateKey(date) || phoneDay());

/** The form's day as the server takes it: "2024-03-24 00:00:00". */
export const startOfFormDay = (date: string): string => `${dayOfDateKey(date)} 00:00:00`;

/** The form's day in the calendar of the language, in figures. */
export const shortFormDay = (date: string): string => compactDayText(dayOfDateKey(date));
