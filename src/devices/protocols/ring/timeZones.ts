import { zoneClock } from '#/locale/zoneClock';
import { deviceTimezone } from '#/platform/device';
import { RING_DAY, ringClockTime } from './clock';
import type { RingHistory } from './history';

/** What a clock in the zone shows at an instant, written as if it were UTC. */
export function clockIn(timeZone: string, instant: number): number {
  if (timeZone === deviceTimezone()) return ringClockTime(instant);
  // A zone that this phone doesn't know: no clock is further ahead.
  return zoneClock(timeZone, instant) || ringClockTime(instant) + RING_DAY;
}

/**
 * Until when, on the ring's clock, another time zone has had its say; 0 if the phone hasn't moved.
 * What was read there is of the times it was given there.
 */
export function readElsewhereUntil(
  { records, readElsewhere = 0 }: RingHistory,
  here: string = deviceTimezone(),
): number {
  const lastReads = new Map<string, string>();
  for (const { timezone, receivedAt } of records) {
    if (!timezone || timezone === here) continue;
    if (receivedAt > (lastReads.get(timezone) ?? '')) lastReads.set(timezone, receivedAt);
  }
  const clocks = [...lastReads].map(([zone, readAt]) => clockIn(zone, Date.parse(readAt)));
  return Math.max(readElsewhere, ...clocks);
}
