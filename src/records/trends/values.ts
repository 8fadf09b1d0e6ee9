import { formatPaceSeconds } from '#/workout-model/pace';
import type { PeakMetricType, RecordCategory } from './points';

export function peakTrendUnit(category: RecordCategory, metricType: PeakMetricType): string {
  if (category === 'pace') return '/km';
  if (category === 'heart_rate') return 'bpm';
  return metricType === 'wkg' ? 'W/kg' : 'W';
}

export const formatPeakTrendValue = (value: number, category: RecordCategory): string =>
  category === 'pace' ? formatPaceSeconds(value) : String(Math.round(value));
