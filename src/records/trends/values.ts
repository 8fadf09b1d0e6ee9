import { formatPaceSeconds } from '#/workout-model/pace';
import type { PowerUnit } from '../query/historyQuery';
import type { RecordCategory } from '../query/peakOptions';

export function peakTrendUnit(category: RecordCategory, metricType: PowerUnit): string {
  if (category === 'pace') return '/km';
  if (category === 'heart_rate') return 'bpm';
  return metricType === 'wkg' ? 'W/kg' : 'W';
}

export const formatPeakTrendValue = (value: number, category: RecordCategory): string =>
  category === 'pace' ? formatPaceSeconds(value) : String(Math.round(value));
