/*
 * Turns the stored bounds of a target into the text that is shown for it. Both formatters first
 * rule out a target without values, then let readStoredTarget decide whether the numbers are
 * percent or absolute. The range keeps its percent and adds absolute values where they can be
 * worked out; single mode reduces the range to one value and falls back to the range text in the
 * other modes.
 */
import type { Numeric } from '#/backend/types';
import { MISSING } from '#/locale/digits';
import { roundTo } from '#/workout-model/numbers';
import { formatPaceFromSpeedMps } from '#/workout-model/pace';
import {
  DEFAULT_METRIC,
  fromPercent,
  isAbsoluteTargetMode,
  metricRule,
  metricThreshold,
  PRIMARY_INTENSITY_LABELS,
} from '#/workout-model/targets/metrics';
import {
  hasTargetValue,
  readStoredTarget,
  singleTarget,
  type TargetOptions,
} from '#/workout-model/targets/storedTargets';
import { absoluteIndexFromStored, isPace } from './pickerPositions';
import { formatAbsoluteTargetValue } from './targetOptions';

type Stored = Numeric | null | undefined;
type Metric = string | null | undefined;

/** Two decimals can be somebody's choice; more of them only come from watts, beats or a pace. */
export const shownPercent = (percent: number): number =>
  roundTo(percent, 2) === roundTo(percent, 6) ? roundTo(percent, 2) : Math.round(percent);

/** "80–100 % FTP (200–250 W)"; without the threshold only what is stored. */
export function formatIntensityTargetLabel(
  storedMin: Stored,
  storedMax: Stored,
  metric: Metric,
  options: TargetOptions = {},
): string {
  if (!hasTargetValue({ minValue: storedMin, maxValue: storedMax })) return MISSING;
  const { min, max, inPercent } = readStoredTarget(storedMin, storedMax, metric, options);
  // Absolute bounds need no threshold; the unit is written once, after the upper one.
  if (!inPercent) return `${min}–${formatAbsoluteTargetValue(max, metric)}`;
  const rule = metricRule(metric);
  // An empty metric takes the label of the default one, and a metric without a rule gets a plain
  // percent sign.
  const label = rule ? PRIMARY_INTENSITY_LABELS[metric || DEFAULT_METRIC] : '%';
  // A bound of 82.5 stays as it is, while 83.333333 has more than two decimals and is shown as 83.
  const percent = `${shownPercent(min)}–${shownPercent(max)} ${label}`;
  const low = fromPercent(min, metric, options);
  const high = fromPercent(max, metric, options);
  // A range with one convertible bound would be half a text, so both must be known.
  if (!rule || low === null || high === null) return percent;

  // The speed bounds swap places: the higher speed takes less time per kilometre, so the shorter
  // pace comes first.
  const absolute = {
    power: `${Math.round(low)}–${Math.round(high)} W`,
    hr: `${Math.round(low)}–${Math.round(high)} bpm`,
    speed: `${formatPaceFromSpeedMps(high)}–${formatPaceFromSpeedMps(low)} /km`,
  };
  return `${percent} (${absolute[rule.category]})`;
}

/**
 * The target as a step card shows it: a range, or in single mode one absolute value, which stays in
 * percent where the threshold isn't known.
 */
export function formatBuilderIntensityLabel(
  storedMin: Stored,
  storedMax: Stored,
  metric: Metric,
  options: TargetOptions = {},
  targetMode?: string | null,
): string {
  const open = !hasTargetValue({ minValue: storedMin, maxValue: storedMax });
  // An open target goes the same way in either mode and ends as MISSING.
  if (open || !isAbsoluteTargetMode(targetMode))
    return formatIntensityTargetLabel(storedMin, storedMax, metric, options);
  const { inPercent, ...range } = readStoredTarget(storedMin, storedMax, metric, options);
  const middle = singleTarget(range);
  // Without a rule there is no threshold to miss, so such a metric goes on to the absolute text.
  const unknown = metricRule(metric) && metricThreshold(metric, options) === null;
  // A middle value that is already a pace needs no threshold and isn't labelled as percent.
  if (inPercent && unknown && !isPace(middle, metric)) return `${shownPercent(middle)} %`;
  return formatAbsoluteTargetValue(absoluteIndexFromStored(middle, metric, options), metric);
}
