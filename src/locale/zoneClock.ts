import { keepFormatters } from './formatters';

/** The calendar and the digits are fixed: a Persian phone would answer with a Jalali date. */
const formatterOf = keepFormatters((timeZone) => {
  const date = { year: 'numeric', month: 'numeric', day: 'numeric' } as const;
  const time = { hour: 'numeric', minute: 'numeric', second: 'numeric', hourCycle: 'h23' } as const;
  return new Intl.DateTimeFormat('en-US-u-ca-gregory-nu-latn', { ...date, ...time, timeZone });
});

/**
 * What the calendar and the clock show in a zone at an instant, written as if it were UTC; NaN where the phone
 * doesn't know the zone.
 */
export function zoneClock(timeZone: string, instant: number): number {
  try {
    // Not every phone takes a date apart, but all write this one in the same order.
    const numbers = formatterOf(timeZone).format(instant).match(/\d+/g) ?? [];
    const [month = Number.NaN, day, year = Number.NaN, hour = Number.NaN, ...rest] =
      numbers.map(Number);
    // Some write midnight as 24.
    return Date.UTC(year, month - 1, day, hour % 24, ...rest);
  } catch {
    return Number.NaN;
  }
}
