import type { Numeric, StepTarget, StructureBlock, StructureStep } from '#/backend/types';
import { serverNumber } from '../numbers';
import {
  DEFAULT_METRIC,
  getCategoryFromPrimaryMetric,
  HR_PERCENT_MAX,
  type IntensityThresholds,
  isAbsoluteTargetMode,
  metricThreshold,
} from './metrics';

/** Above this, a power target without a unit is watts. */
export const ABSOLUTE_POWER_THRESHOLD = 150;

export interface TargetOptions extends IntensityThresholds {
  /** The unit of the stored target; "percent" or the metric's name mean percent. */
  targetUnit?: string | null;
}

type Stored = Numeric | null | undefined;

/** An open target has neither value. */
export const hasTargetValue = (target: StepTarget): boolean =>
  (target.minValue ?? target.maxValue ?? null) !== null;

export function storedTargetsLookLikeAbsolute(
  min: number,
  max: number,
  metric: string | null | undefined,
): boolean {
  const category = getCategoryFromPrimaryMetric(metric);
  if (category !== 'power' && category !== 'hr') return false;
  const limit = category === 'power' ? ABSOLUTE_POWER_THRESHOLD : HR_PERCENT_MAX;
  return max > limit || (min + max) / 2 > limit;
}

interface ReadTarget {
  min: number;
  max: number;
  /** Not so for watts and beats whose threshold isn't known. */
  inPercent: boolean;
  converted: boolean;
}

export function readStoredTarget(
  storedMin: Stored,
  storedMax: Stored,
  metric: string | null | undefined,
  options: TargetOptions,
): ReadTarget {
  const first = serverNumber(storedMin) || 0;
  const second = serverNumber(storedMax) || first;
  const [min, max] = first <= second ? [first, second] : [second, first];
  const unit = options.targetUnit;
  const saysPercent = unit === 'percent' || unit === (metric || DEFAULT_METRIC);
  if (saysPercent || !storedTargetsLookLikeAbsolute(min, max, metric))
    return { min, max, inPercent: true, converted: false };
  const threshold = metricThreshold(metric, options);
  const whole = (value: number) =>
    Math.round(threshold === null ? value : (value / threshold) * 100);
  const known = threshold !== null;
  return { min: whole(min), max: whole(max), inPercent: known, converted: known };
}

/**
 * A stored target in percent of the metric's threshold. Watts and beats that can't be converted,
 * because the threshold isn't set, stay what they are.
 */
export function normalizeStoredTargetToPercent(
  storedMin: Stored,
  storedMax: Stored,
  metric: string | null | undefined,
  options: TargetOptions = {},
): { min: number; max: number } {
  const { min, max } = readStoredTarget(storedMin, storedMax, metric, options);
  return { min, max };
}

/** The percent that a bar's height is drawn from; 0 when there is nothing to draw. */
export function targetToIntensityPercent(
  target: StepTarget | null | undefined,
  metric: string | null | undefined,
  thresholds: IntensityThresholds,
): number {
  if (!target) return 0;
  const options = { ...thresholds, targetUnit: target.unit };
  const { min, max } = readStoredTarget(target.minValue, target.maxValue, metric, options);
  const middle = Math.max(0, (min + max) / 2);
  return getCategoryFromPrimaryMetric(metric) ? middle : Math.min(middle, 150);
}

/** The one value that stands for a range; one that was entered as such stays as exact as it is. */
export const singleTarget = ({ min, max }: { min: number; max: number }): number =>
  min === max ? min : Math.round((min + max) / 2);

/**
 * The blocks with each step's first target in percent. What was converted says so in its unit:
 * blocks are normalised when a workout is opened and again when it is saved, and 200 % must not
 * be taken for 200 W the second time.
 */
export function normalizeWorkoutBlocksTargets(
  blocks: readonly StructureBlock[],
  metric: string | null | undefined,
  thresholds: IntensityThresholds,
  targetMode?: string | null,
): StructureBlock[] {
  const normalizeTarget = (target: StepTarget): StepTarget => {
    if (!hasTargetValue(target)) return target;
    const options = { ...thresholds, targetUnit: target.unit };
    const read = readStoredTarget(target.minValue, target.maxValue, metric, options);
    const middle = singleTarget(read);
    const single = isAbsoluteTargetMode(targetMode);
    return {
      ...target,
      minValue: single ? middle : read.min,
      maxValue: single ? middle : read.max,
      ...(read.converted && { unit: 'percent' }),
    };
  };
  const normalizeStep = <Step extends StructureStep>(step: Step): Step => {
    const copy = { ...step };
    const [first, ...others] = step.targets ?? [];
    if (first) copy.targets = [normalizeTarget(first), ...others];
    if (step.steps) copy.steps = step.steps.map(normalizeStep);
    return copy;
  };
  return blocks.map(normalizeStep);
}
