import { formatDay } from '#/locale/serverDay';
import { zoneClock } from '#/locale/zoneClock';

/** Such as "2026-03-05T06:30:00.000Z"; the phone's own clock where it doesn't know the zone. */
function timeInZone(zone: string, time: Date): string {
  const phoneClock = time.getTime() - time.getTimezoneOffset() * 60_000;
  return new Date(zoneClock(zone, time.getTime()) || phoneClock).toISOString();
}

/** The calendar day of a time in a zone. */
export const dateInZone = (zone: string, time: Date = new Date()): string =>
  timeInZone(zone, time).slice(0, 10);

/** Such as "Saturday 4 May". */
export const dayName = (day: string): string =>
  formatDay(day, { weekday: 'long', day: 'numeric', month: 'long' });

/** From 0 to 23. */
export const hourInZone = (zone: string, time: Date = new Date()): number =>
  Number(timeInZone(zone, time).slice(11, 13));

/** The time of day in a zone, such as "06:30"; empty where there is no time. */
export function clockInZone(zone: string, time: string | null | undefined): string {
  const instant = new Date(time ?? Number.NaN);
  return Number.isNaN(instant.getTime()) ? '' : timeInZone(zone, instant).slice(11, 16);
}
