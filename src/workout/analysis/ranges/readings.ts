import type { StreamPoint } from '#/workout-model/streams/points';
import type { PeakType } from './types';

export type Measured = 'power' | 'heartRate' | 'cadence' | 'speed';

export const MEASURED_BY_PEAK: Readonly<Record<PeakType, Measured>> = {
  pw_peak: 'power',
  hr_peak: 'heartRate',
  cd_peak: 'cadence',
  sd_peak: 'speed',
};

/** NaN where nothing was measured: a heart never stands still, a strap that slipped says so. */
export function readingOf(point: StreamPoint, metric: Measured): number {
  const value = point[metric] ?? Number.NaN;
  return value > 0 || (value === 0 && metric !== 'heartRate') ? value : Number.NaN;
}

/** Peaks count a runner's strides, of which each is two steps, and leave out pauses. */
export function peakReadingOf(point: StreamPoint, metric: Measured): number {
  if (point.paused) return Number.NaN;
  const value = readingOf(point, metric);
  return metric === 'cadence' && point.cadenceUnit === 'spm' ? value / 2 : value;
}
