import { typedNumber } from '#/locale/typedNumber';

/** Seven days. */
const MOST_MINUTES = 10_080;
const HIGHEST_LOAD = 10_000;

export const parseEntryNumber = (text: string): number | null => typedNumber(text);

/** A typed load: digits only, so that "1,000" is refused and not read as 1. */
export const enteredLoad = (text: string): number | null =>
  /^[\d۰-۹٠-٩]*$/.test(text.trim()) ? parseEntryNumber(text) : Number.NaN;

export const isLoad = (load: number | null): load is number =>
  Number.isInteger(load) && Number(load) >= 0 && Number(load) <= HIGHEST_LOAD;

/** A duration of 0 or of at least a second, up to a week. */
export const isDuration = (minutes: number): boolean =>
  minutes >= 0 && minutes <= MOST_MINUTES && (minutes === 0 || Math.round(minutes * 60) >= 1);

/** The load of a session from its duration and effort: an hour at effort 6 is 60 points. */
export function estimatedEntryLoad(minutes: number, rpe: number | null): number | null {
  const seconds = Math.round(minutes * 60);
  if (!Number.isFinite(seconds) || seconds < 1) return null;
  if (rpe === null || !Number.isInteger(rpe) || rpe < 1 || rpe > 10) return null;
  return Math.max(1, Math.round(((seconds / 60) * rpe) / 6));
}
