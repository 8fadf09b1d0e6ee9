/*
 * Turns paces and speeds into minutes and seconds per kilometre. What isn't a positive number
 * reads as missing, except for the picker's position, where 0 is valid and less is raised to 0.
 */
import type { Numeric } from '#/backend/types';
import { clockText } from '#/locale/clockText';
import { MISSING } from '#/locale/digits';
import { positiveNumber } from './numbers';

/**
 * Rounds before the minutes are split off: 59.6 becomes 1:00, not 0:60.
 */
const minutesAndSeconds = (seconds: number): string => clockText(Math.round(seconds));

/** A pace in seconds per kilometre. */
export function formatPaceSeconds(seconds: Numeric | null | undefined): string {
  const pace = positiveNumber(seconds);
  return pace === null ? MISSING : minutesAndSeconds(pace);
}

/**
 * An hour's seconds over the speed: 12 km/h gives 300 s, or 5:00.
 */
export function paceFromKmh(speed: Numeric | null | undefined): string {
  const kmh = positiveNumber(speed);
  return kmh === null ? MISSING : minutesAndSeconds(3600 / kmh);
}

/** Metres per second. */
export function formatPaceFromSpeedMps(speed: Numeric | null | undefined): string {
  const mps = positiveNumber(speed);
  return mps === null ? MISSING : minutesAndSeconds(1000 / mps);
}

/** A position of the pace picker, which starts at 0. */
export const formatPaceSecPerKm = (seconds: number): string =>
  Number.isFinite(seconds) ? `${minutesAndSeconds(Math.max(0, seconds))} /km` : MISSING;
