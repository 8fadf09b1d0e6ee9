import { foldDigits } from '#/locale/digits';
import { typedNumber } from '#/locale/typedNumber';
import { clamp } from '#/platform/clamp';
import { positiveNumber, roundTo } from '#/workout-model/numbers';
import { DEFAULT_METRIC, FTP_PERCENT_MAX, fromPercent } from '#/workout-model/targets/metrics';

export type PowerUnit = 'percent' | 'watts';

/** The power in percent of the FTP, or why there is none. */
export type PowerInput =
  | { valid: true; minValue: number; maxValue: number }
  | { valid: false; error: 'ftpRequired' | 'numberRequired' | 'invalidRange' }
  | { valid: false; error: 'outOfBounds'; limit: number };

/** The typed number, of which the digits on one side of the mark may be missing; null for all else. */
export function parseIntensityInput(text: string): number | null {
  const whole = foldDigits(text)
    .trim()
    .replace(/^(?=[.,٫]\d)/, '0')
    .replace(/^(\d+)[.,٫]$/, '$1');
  const number = typedNumber(whole);
  return Number.isNaN(number) ? null : number;
}

/** The text after a press on one of the buttons beside it. */
export const nudgeIntensityInput = (text: string, difference: number, limit: number): string =>
  String(roundTo(clamp((parseIntensityInput(text) ?? 0) + difference, 0, limit), 6));

/** 0 without an FTP. */
export const wattsOf = (percent: number, ftp: number): number =>
  fromPercent(percent, DEFAULT_METRIC, { ftp }) ?? 0;

export const powerInputLimit = (unit: PowerUnit, ftp: number): number =>
  unit === 'watts' ? wattsOf(FTP_PERCENT_MAX, ftp) : FTP_PERCENT_MAX;

export function resolvePowerInput(
  minText: string,
  maxText: string,
  unit: PowerUnit,
  ftp: number,
  single = false,
): PowerInput {
  const min = parseIntensityInput(minText);
  const max = single ? min : parseIntensityInput(maxText);
  if (unit === 'watts' && positiveNumber(ftp) === null)
    return { valid: false, error: 'ftpRequired' };
  if (min === null || max === null) return { valid: false, error: 'numberRequired' };
  const limit = powerInputLimit(unit, ftp);
  if (min > limit || max > limit) return { valid: false, error: 'outOfBounds', limit };
  if (min > max) return { valid: false, error: 'invalidRange' };
  const percent = (value: number) => (unit === 'watts' ? roundTo((value * 100) / ftp, 6) : value);
  return { valid: true, minValue: percent(min), maxValue: percent(max) };
}
