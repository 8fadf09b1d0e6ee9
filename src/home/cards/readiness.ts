import type { Numeric, Readiness } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { serverNumber } from '#/workout-model/numbers';

/** What readiness is made of, with the keys of the names. */
const FACTORS = ['tsb', 'hrv', 'sleep', 'fatigue', 'soreness'] as const;

/** The factors that are missing today; the score stands only when there are none. */
export const missingFactors = (readiness: Readiness): (typeof FACTORS)[number][] =>
  FACTORS.filter((name) => readiness.factors?.[name]?.available !== true);

const FAIR = '#F5B740';
const LEVELS = new Map([
  ['optimal', '#3CC67D'],
  ['good', '#29D4C6'],
  ['fair', FAIR],
  ['poor', '#EA4782'],
]);

export const readinessColor = (level: unknown): string => LEVELS.get(String(level)) ?? FAIR;

/** The key of what a form says about today's training. */
export function balanceMessage(tsb: Numeric | null | undefined): TextKey {
  const form = serverNumber(tsb);
  if (form === null) return 'native.nef63654410b7';
  if (form > 20) return 'native.n07789558326f';
  if (form > 5) return 'native.n283a235518e5';
  return form >= -10 ? 'native.n1a44343c5db6' : 'native.nc9145f6f2906';
}
