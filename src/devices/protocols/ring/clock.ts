/** Rings keep local time: all their times here are the phone's wall clock, written as if it were UTC. */

export const RING_DAY = 86_400_000;
export const RING_MINUTE = 60_000;
export const DAY_MINUTES = 1440;

export function ringClockTime(time: number | Date = Date.now()): number {
  const local = new Date(time);
  return Date.UTC(
    local.getFullYear(),
    local.getMonth(),
    local.getDate(),
    local.getHours(),
    local.getMinutes(),
    local.getSeconds(),
    local.getMilliseconds(),
  );
}

export const ringMidnight = (ringTime: number): number =>
  Math.floor(ringTime / RING_DAY) * RING_DAY;

/** Such as 2024-05-10. */
export const ringDate = (ringTime: number): string => new Date(ringTime).toISOString().slice(0, 10);

/** Such as 2024-05-10T07:05:00Z. */
export const ringTimestamp = (ringTime: number): string =>
  `${new Date(ringTime).toISOString().slice(0, 19)}Z`;

/** The real instant of a slot, counted from the phone's midnight some days before now. */
export function slotInstant(now: number, daysAgo: number, minutes: number): string {
  const day = new Date(now);
  const midnight = new Date(day.getFullYear(), day.getMonth(), day.getDate() - daysAgo);
  return new Date(midnight.getTime() + minutes * RING_MINUTE).toISOString();
}
