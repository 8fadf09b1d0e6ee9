import { normalizeZoneInput } from '../digits';
import { roundTo, serverNumber } from '../numbers';

export type CustomZoneMode = 'absolute' | 'percent';

export interface ZoneBounds {
  minimum: number;
  maximum: number;
}

const typedNumber = (text: string): number | null => serverNumber(normalizeZoneInput(text));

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
  const low = typedNumber(minimum);
  const high = typedNumber(maximum);
  if (low === null || high === null || low < 0 || low >= high) return null;
  if (mode !== 'percent') return wholeBounds(low, high);

  const base = typedNumber(threshold ?? '');
  if (base === null || !Number.isInteger(base) || base <= 0) return null;
  // Rounded first: 129.2 % of 250 is 323, and not the 322.99999999999994 that it computes to.
  const share = (percent: number) => Math.trunc(roundTo((base * percent) / 100, 6));
  return wholeBounds(share(low), share(high));
}
