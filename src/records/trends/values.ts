/*
 * Gives a trend value its unit and its text, the latter by the same formatter that the record
 * queries use.
 */
import type { PowerUnit } from '../query/historyQuery';
import type { RecordCategory } from '../query/peakOptions';
import { recordMetric, recordValueText } from '../query/values';

/**
 * The metric matters for power only; pace and heart rate ignore it.
 */
export function peakTrendUnit(category: RecordCategory, metricType: PowerUnit): string {
  if (category === 'pace') return '/km';
  if (category === 'heart_rate') return 'bpm';
  return metricType === 'wkg' ? 'W/kg' : 'W';
}

export const formatPeakTrendValue = (
  value: number,
  category: RecordCategory,
  metricType: PowerUnit,
): string => recordValueText(value, recordMetric(category, metricType));
