import { gregorianToJalali } from '#/locale/jalali';

/** A date as the routes that open a day's workout or event take it. */
export interface DayInfo {
  JYear: number;
  JMonth: number;
  JDay: number;
  /** 0 is Sunday. */
  dayOfWeek: number;
}

/** A date, at times with a time of day, but without a zone: it means the day that it names. */
const WRITTEN_DAY = /^(\d{4})-(\d{2})-(\d{2})(?:[ T]\d{2}:\d{2}(?::\d{2}(?:\.\d+)?)?)?$/;

function readDate(date: string | number | Date): Date {
  const written = typeof date === 'string' ? WRITTEN_DAY.exec(date.trim()) : null;
  if (!written) return new Date(date);
  const [year = 0, month = 0, day = 0] = written.slice(1).map(Number);
  // At noon: a change of clocks at midnight can't move it to another day.
  const local = new Date(year, month - 1, day, 12);
  return local.getMonth() === month - 1 ? local : new Date(Number.NaN);
}

export function giveDayInfo(date: string | number | Date | null | undefined): DayInfo | undefined {
  if (date === null || date === undefined || date === '') return undefined;
  const local = readDate(date);
  if (Number.isNaN(local.getTime())) return undefined;
  const { year, month, dat } = gregorianToJalali({
    year: local.getFullYear(),
    month: local.getMonth() + 1,
    day: local.getDate(),
  });
  return { JYear: year, JMonth: month, JDay: dat, dayOfWeek: local.getDay() };
}
