import { keepFormatters } from '#/locale/formatters';
import { phoneDay } from '#/locale/serverDay';

/** The calendar and the digits are fixed: a Persian phone would answer with a Jalali date. */
const formatterOf = keepFormatters((timeZone) => {
  const fields = { year: 'numeric', month: '2-digit', day: '2-digit', hour: '2-digit' } as const;
  return new Intl.DateTimeFormat('en-US-u-ca-gregory-nu-latn', {
    ...fields,
    minute: '2-digit',
    hourCycle: 'h23',
    timeZone,
  });
});

function partsIn(zone: string, time: Date): Partial<Record<string, string>> | null {
  try {
    const parts = formatterOf(zone).formatToParts(time);
    return Object.fromEntries(parts.map(({ type, value }) => [type, value]));
  } catch {
    return null;
  }
}

/** The calendar day of a time in a zone; the phone's own day where it doesn't know the zone. */
export function dateInZone(zone: string, time: Date = new Date()): string {
  const parts = partsIn(zone, time);
  return parts ? `${parts.year?.padStart(4, '0')}-${parts.month}-${parts.day}` : phoneDay(time);
}

/** From 0 to 23; some platforms write midnight as 24. */
export const hourInZone = (zone: string, time: Date = new Date()): number => {
  const hour = partsIn(zone, time)?.hour;
  return hour === undefined ? time.getHours() : Number(hour) % 24;
};

/** The time of day in a zone, such as "06:30"; empty where there is no time. */
export function clockInZone(zone: string, time: string | null | undefined): string {
  const instant = new Date(time ?? Number.NaN);
  if (Number.isNaN(instant.getTime())) return '';
  const hour = String(hourInZone(zone, instant)).padStart(2, '0');
  const minute = partsIn(zone, instant)?.minute ?? String(instant.getMinutes());
  return `${hour}:${minute.padStart(2, '0')}`;
}
