import { MISSING, twoDigits } from '#/locale/digits';

/** Seconds as HH:MM:SS; hours are never cut. */
export function SecToHMS(seconds: number): string {
  if (!Number.isFinite(seconds) || seconds < 0) return MISSING;
  const parts = [seconds / 3600, (seconds / 60) % 60, seconds % 60];
  return parts.map(twoDigits).join(':');
}

/** 1:02:05, and 0:12:34 for less than an hour. */
export function hourClock(seconds: number): string {
  if (!Number.isFinite(seconds) || seconds < 0) return MISSING;
  const parts = [Math.floor(seconds / 3600), (seconds / 60) % 60, seconds % 60];
  return parts.map((part, at) => (at ? twoDigits(part) : part)).join(':');
}

/** 1:02:05, or 12:34 for less than an hour. */
export function shortClock(seconds: number): string {
  const whole = Math.floor(seconds);
  const parts = [Math.floor(whole / 3600), Math.floor(whole / 60) % 60, whole % 60];
  if (parts[0] === 0) parts.shift();
  return parts.map((part, at) => (at ? twoDigits(part) : part)).join(':');
}
