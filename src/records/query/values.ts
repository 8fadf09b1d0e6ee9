import type { Numeric, PeakRecord } from '#/backend/types';
import { MISSING } from '#/locale/digits';
import { formatMeasure } from '#/locale/formatMeasure';
import { type ServerDay, serverDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import { formatPaceSeconds } from '#/workout-model/pace';
import type { PowerUnit } from './historyQuery';
import type { RecordCategory } from './peakOptions';

/** What a record counts: watts, watts per kilogram, beats a minute or seconds a kilometre. */
export type RecordMetric = 'power' | 'wkg' | 'heart_rate' | 'pace';

export const recordMetric = (category: RecordCategory, unit: PowerUnit): RecordMetric =>
  category === 'power' && unit === 'wkg' ? 'wkg' : category;

/** The day of an effort, wherever the phone is: a time of day beside it only orders. */
export const recordDay = ({ record_date }: PeakRecord): ServerDay => serverDay(record_date);

/** The value of a record in a metric; null where it has none, such as W/kg without a weight. */
export const recordValue = (
  { value, wkg }: Pick<PeakRecord, 'value' | 'wkg'>,
  metric: RecordMetric,
): number | null => positiveNumber(metric === 'wkg' ? wkg : value);

/** A value wherever it is read: on axes, in rows, tooltips and sheets. Its unit stands beside it. */
export function recordValueText(value: Numeric | null | undefined, metric: RecordMetric): string {
  if (metric === 'pace') return formatPaceSeconds(value);
  const number = serverNumber(value);
  if (number === null) return MISSING;
  return metric === 'wkg' ? formatMeasure(number, 2, 2) : formatMeasure(number);
}

export const recordUnit = (metric: RecordMetric): string => t(`records.units.${metric}`);

/** Of power, a value in the other unit; nothing without one. */
export function otherPowerText(value: unknown, metric: RecordMetric): string | undefined {
  const number = positiveNumber(value);
  if (number === null) return undefined;
  return metric === 'wkg'
    ? `${recordValueText(number, 'power')} ${recordUnit('power')}`
    : `${recordValueText(number, 'wkg')} ${recordUnit('wkg')}`;
}
