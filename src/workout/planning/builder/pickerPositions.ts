import type { Numeric } from '#/backend/types';
import { clamp } from '#/platform/clamp';
import { positiveNumber, roundTo, serverNumber } from '#/workout-model/numbers';
import {
  FTP_PERCENT_MAX,
  fromPercent,
  HR_PERCENT_MAX,
  type IntensityThresholds,
  metricRule,
  metricThreshold,
  PACE_PERCENT_MAX,
} from '#/workout-model/targets/metrics';

type Stored = Numeric | null | undefined;
type Metric = string | null | undefined;

/** The slowest pace offered, in seconds per kilometre. */
const SLOWEST_PACE = 900;
const HIGHEST_HEART_RATE = 220;

/** The highest watts, beats or seconds per kilometre that a picker offers. */
export function absoluteTargetMax(metric: Metric, thresholds: IntensityThresholds): number {
  const threshold = metricThreshold(metric, thresholds);
  switch (metricRule(metric)?.threshold) {
    case 'ftp': {
      const highest = fromPercent(FTP_PERCENT_MAX, metric, thresholds);
      return highest === null ? 2000 : Math.max(500, Math.round(highest));
    }
    case 'maxHr':
      return threshold ?? HIGHEST_HEART_RATE;
    case 'ltHr':
      return Math.min(HIGHEST_HEART_RATE, Math.round(1.25 * (threshold ?? HIGHEST_HEART_RATE)));
    case 'thresholdSpeedMps':
      return SLOWEST_PACE;
    default:
      return 2000;
  }
}

/**
 * Whether a stored speed target is seconds per kilometre. Up to half again as fast as the threshold
 * it is read as percent, as speed zones allow them; nobody runs 150 seconds a kilometre.
 */
export const isPace = (stored: number, metric: Metric): boolean =>
  metricRule(metric)?.category === 'speed' && stored > 150;

/** A stored target in watts, beats or seconds per kilometre. */
export function absoluteIndexFromStored(
  stored: Stored,
  metric: Metric,
  thresholds: IntensityThresholds,
): number {
  const value = serverNumber(stored);
  if (value === null) return 0;
  const rule = metricRule(metric);
  const absolute = fromPercent(value, metric, thresholds);
  const isAbsolute =
    rule?.category === 'speed' ? isPace(value, metric) : value > (rule?.highestPercent ?? 0);
  if (!rule || absolute === null || isAbsolute) return Math.max(0, Math.round(value));
  return Math.max(0, Math.round(rule.category === 'speed' ? 1000 / absolute : absolute));
}

/**
 * The percent to store for a chosen number of watts, beats or seconds per kilometre: a whole one
 * where that stands for the same number, as many decimals as it takes elsewhere.
 */
export function percentFromAbsoluteIndex(
  value: number,
  metric: Metric,
  thresholds: IntensityThresholds,
): number {
  const whole = Math.round(value);
  const rule = metricRule(metric);
  if (!rule) return whole;
  const threshold = metricThreshold(metric, thresholds);
  const pace = rule.category === 'speed';
  if (threshold === null || (pace && whole <= 0)) return pace ? 0 : whole;
  const exact = (pace ? 1000 / whole / threshold : whole / threshold) * 100;
  const percent = Math.round(exact);
  const says = absoluteIndexFromStored(percent, metric, thresholds);
  return clamp(says === whole ? percent : roundTo(exact, 6), 0, rule.highestPercent);
}

export function ftpPercentIndexFromStored(stored: Stored, ftp: Stored): number {
  const value = serverNumber(stored) ?? 0;
  const threshold = positiveNumber(ftp);
  if (value <= FTP_PERCENT_MAX) return clamp(Math.round(value), 0, FTP_PERCENT_MAX);
  if (threshold === null) return FTP_PERCENT_MAX;
  return clamp(Math.round((value / threshold) * 100), 0, FTP_PERCENT_MAX);
}

export function hrPercentIndexFromStored(stored: Stored, ltHr: Stored): number {
  const value = serverNumber(stored) ?? 0;
  const threshold = positiveNumber(ltHr);
  if (value <= HR_PERCENT_MAX) return Math.max(0, Math.round(value));
  if (threshold === null) return HR_PERCENT_MAX;
  return clamp(Math.floor((value * 100) / threshold), 0, HR_PERCENT_MAX);
}

export function singlePercentIndexFromStored(
  stored: Stored,
  metric: Metric,
  thresholds: IntensityThresholds,
): number {
  const threshold = metricThreshold(metric, thresholds);
  switch (metricRule(metric)?.category) {
    case 'power':
      return ftpPercentIndexFromStored(stored, threshold);
    case 'hr':
      return hrPercentIndexFromStored(stored, threshold);
    case 'speed':
      return clamp(Math.round(serverNumber(stored) ?? 0), 0, PACE_PERCENT_MAX);
    default:
      return 0;
  }
}
