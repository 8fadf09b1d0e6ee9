import { MISSING } from '#/locale/digits';
import { formatMeasure } from '#/locale/formatMeasure';
import { compactDayText, daysText } from '#/locale/serverDay';
import type { KeyBelow } from '#/locale/texts';
import { localeValue, t } from '#/locale/translate';

export type PlanText = KeyBelow<'annualPlan.monitor'>;

/** The texts of the views that follow a plan. */
export const planText = (name: PlanText, params?: Record<string, unknown>): string =>
  t(`annualPlan.monitor.${name}`, params);

/** "Data date: 1 May 2026" */
export const named = (name: PlanText, value: string): string => `${planText(name)}: ${value}`;

/** Parts that keep their order, also where a race is named in the other direction's letters. */
export function sideBySide(...parts: (string | number)[]): string {
  const mark = localeValue('\u200F', '\u200E');
  return mark + parts.join(`${mark} · ${mark}`);
}

export const dayRange = (from: string, to: string): string => daysText(from, to, compactDayText);

interface Load {
  target: number;
  /** Nothing while it isn't known. */
  actual?: number | null;
  future?: boolean;
  /** Some of it wasn't recorded. */
  incomplete?: boolean;
}

/** How a week went, in a few words. */
export function loadVerdict({ target, actual, future, incomplete }: Load): string {
  if (future) return planText('futureWeek');
  if (actual == null) return MISSING;
  if (incomplete) return planText('partialActual');
  const difference = Math.round(actual) - Math.round(target);
  if (difference === 0) return planText('onTarget');
  const value = formatMeasure(Math.abs(difference));
  return planText(difference > 0 ? 'aboveTarget' : 'belowTarget', { value });
}

/** Where the parts of a week's bar begin and end, as shares of its width. */
export function loadShares({ target, actual }: Load) {
  const done = actual ?? 0;
  const scale = Math.max(1, target, done);
  return {
    done: Math.min(target, done) / scale,
    excess: Math.max(0, done - target) / scale,
    target: target / scale,
  };
}
