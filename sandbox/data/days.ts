/** Calendar days as texts such as "2025-03-20", reckoned in whole days so that no clock matters. */
export type Day = string;

const DAY_MS = 86_400_000;

export const dayNumber = (day: Day): number => Date.parse(`${day}T00:00:00Z`) / DAY_MS;
export const dayText = (number: number): Day =>
  new Date(number * DAY_MS).toISOString().slice(0, 10);
export const addDays = (day: Day, days: number): Day => dayText(dayNumber(day) + days);

/** 0 Sunday to 6 Saturday. */
export const weekday = (number: number): number => (((number + 4) % 7) + 7) % 7;

export function localToday(now = new Date()): Day {
  const two = (value: number) => String(value).padStart(2, '0');
  return `${now.getFullYear()}-${two(now.getMonth() + 1)}-${two(now.getDate())}`;
}

/** The day and the hour of a time in a zone such as "Asia/Tehran"; null for a zone that isn't one. */
export function zoneClock(timeZone: string, time: Date): { day: Day; hour: number } | null {
  try {
    const clock = time.toLocaleString('sv-SE', { timeZone });
    return { day: clock.slice(0, 10), hour: Number(clock.slice(11, 13)) };
  } catch {
    return null;
  }
}

export function clockText(day: Day, secondsOfDay: number): string {
  return `${day} ${new Date(secondsOfDay * 1000).toISOString().slice(11, 19)}`;
}
