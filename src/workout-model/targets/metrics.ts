import type { Numeric } from '#/backend/types';
import { positiveNumber } from '../numbers';

/** The athlete's thresholds; one counts as set when it is above 0. */
export interface IntensityThresholds {
  /** Watts. */
  ftp?: Numeric | null;
  /** Beats per minute. */
  ltHr?: Numeric | null;
  /** Beats per minute. */
  maxHr?: Numeric | null;
  /** Metres per second. */
  thresholdSpeedMps?: Numeric | null;
}

export type IntensityCategory = 'power' | 'hr' | 'speed';

export const FTP_PERCENT_MAX = 1000;
export const HR_PERCENT_MAX = 150;
export const PACE_PERCENT_MAX = 100;

interface MetricRule {
  category: IntensityCategory;
  threshold: keyof IntensityThresholds;
  highestPercent: number;
}

/** What a structure that names no metric is measured in. */
export const DEFAULT_METRIC = 'percentOfFtp';

const metricRules = new Map<string, MetricRule>([
  [DEFAULT_METRIC, { category: 'power', threshold: 'ftp', highestPercent: FTP_PERCENT_MAX }],
  ['percentOfLTHR', { category: 'hr', threshold: 'ltHr', highestPercent: HR_PERCENT_MAX }],
  ['percentOfMaxHr', { category: 'hr', threshold: 'maxHr', highestPercent: HR_PERCENT_MAX }],
  [
    'percentOfThresholdSpeed',
    { category: 'speed', threshold: 'thresholdSpeedMps', highestPercent: PACE_PERCENT_MAX },
  ],
]);

/** Metric names come from stored workouts, so any text may be asked for. */
export const metricRule = (metric: string | null | undefined): MetricRule | undefined =>
  metricRules.get(metric || DEFAULT_METRIC);

export const getCategoryFromPrimaryMetric = (
  metric: string | null | undefined,
): IntensityCategory | undefined => metricRule(metric)?.category;

export function metricThreshold(
  metric: string | null | undefined,
  thresholds: IntensityThresholds,
): number | null {
  const rule = metricRule(metric);
  return rule ? positiveNumber(thresholds[rule.threshold]) : null;
}

/**
 * So many percent of the metric's threshold, unrounded: in watts, beats per minute or metres per
 * second. Null where the threshold isn't known.
 */
export function fromPercent(
  percent: number,
  metric: string | null | undefined,
  thresholds: IntensityThresholds,
): number | null {
  const threshold = metricThreshold(metric, thresholds);
  // Divided last: 29 % of 50 W are 14.5 W, which 0.29 * 50 falls just short of.
  return threshold === null ? null : (percent * threshold) / 100;
}

export const PRIMARY_INTENSITY_LABELS: Readonly<Record<string, string>> = {
  percentOfFtp: '% FTP',
  percentOfMaxHr: '% Max HR',
  percentOfLTHR: '% LTHR',
  percentOfThresholdSpeed: '% PACE',
};

/** How the step dialog lets a range be entered. */
export const RANGE_MODE_PERCENT = 1;
export const RANGE_MODE_ZONE = 2;
export const RANGE_MODE_ABSOLUTE = 3;

export const RANGE_TOGGLE_LABELS: Readonly<
  Record<IntensityCategory, { percent: string; zone: string; absolute: string }>
> = {
  power: { percent: '% FTP', zone: 'Power Zone', absolute: 'W' },
  hr: { percent: '% LTHR', zone: 'HrZone', absolute: 'bpm' },
  speed: { percent: '% PACE', zone: 'speedzone', absolute: 'Pace' },
};

/** In "single" mode a target holds one value, shown in watts, beats or pace. */
export const isAbsoluteTargetMode = (targetMode: string | null | undefined): boolean =>
  targetMode === 'single';
