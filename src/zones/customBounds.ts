import { typedNumber } from '#/locale/typedNumber';
import { roundTo } from '#/workout-model/numbers';

export type CustomZoneMode = 'absolute' | 'percent';

export interface ZoneBounds {
  minimum: number;
  maximum: number;
}

/** The two numbers of a zone, the lower one first; null when they are none. */
export function typedBounds(minimum: string, maximum: string): ZoneBounds | null {
  const [low, high] = [typedNumber(minimum), typedNumber(maximum)];
  return low !== null && high !== null && low < high ? { minimum: low, maximum: high } : null;
}

const wholeBounds = (minimum: number, maximum: number): ZoneBounds | null =>
  Number.isInteger(minimum) && Number.isInteger(maximum) && minimum < maximum
    ? { minimum, maximum }
    : null;

/**
 * The whole watts or beats of a zone that was typed as such or in percent of a threshold; null
 * when they are no zone.
 */
export function customZoneBounds(
  minimum: string,
  maximum: string,
  mode: CustomZoneMode,
  threshold?: string,
): ZoneBounds | null {
  const typed = typedBounds(minimum, maximum);
  if (!typed || mode !== 'percent') return typed && wholeBounds(typed.minimum, typed.maximum);

  const base = typedNumber(threshold ?? '');
  if (base === null || !Number.isInteger(base) || base <= 0) return null;
  // Rounded first: 129.2 % of 250 is 323, and not the 322.99999999999994 that it computes to.
  const share = (percent: number) => Math.trunc(roundTo((base * percent) / 100, 6));
  return wholeBounds(share(typed.minimum), share(typed.maximum));
}
