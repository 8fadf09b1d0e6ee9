import { workoutDigits } from '#/design/text/digits';
import { clockText } from '#/locale/clockText';
import { createDisplayNumberFormat } from '#/locale/digits';
import { getLocale } from '#/locale/translate';

interface AnnualPeak {
  metric: string;
  amount: number;
  unit: string;
  seconds: number;
}

const unitSeconds: Record<string, number> = { sec: 1, min: 60, hour: 3600 };

/** Reads a key such as "power5sec", "heart_rate20min" or "pacemax". */
export function annualPeakParts(key: string): AnnualPeak {
  const match = /^(.*?)(?:(\d+)(sec|min|hour)|max)$/.exec(key);
  const [, metric = key, digits = '0', unit = ''] = match ?? [];
  const amount = Number(digits);
  return { metric, amount, unit, seconds: amount * (unitSeconds[unit] ?? 1) };
}

/** A pace comes in seconds and is shown in minutes. */
export function formatAnnualRecord(
  value: string | number | null | undefined,
  kind: string,
): string {
  const number = value === null || value === undefined ? Number.NaN : Number(value);
  if (!Number.isFinite(number)) return '—';
  if (kind === 'pace') return workoutDigits(clockText(Math.round(number)));
  const options = { maximumFractionDigits: 1, useGrouping: false };
  return createDisplayNumberFormat(getLocale(), options).format(number);
}

/** Without a record to compare with there is "—"; a record that says null hasn't changed. */
export const formatAnnualImprovement = (percent: number | null | undefined): string =>
  createDisplayNumberFormat(getLocale(), { style: 'percent', maximumFractionDigits: 0 }).format(
    Number(percent) / 100,
  );
