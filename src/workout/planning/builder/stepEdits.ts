import type { StepTarget, StructureStep } from '#/backend/types';
import { clamp } from '#/platform/clamp';
import { roundTo } from '#/workout-model/numbers';
import type { PercentRange } from '#/workout-model/structure/steps';
import {
  FTP_PERCENT_MAX,
  getCategoryFromPrimaryMetric,
  HR_PERCENT_MAX,
  type IntensityThresholds,
} from '#/workout-model/targets/metrics';
import {
  hasTargetValue,
  normalizeStoredTargetToPercent,
} from '#/workout-model/targets/storedTargets';
import type { BuilderZoneRange } from './builderZones';

type Metric = string | null | undefined;

const LONGEST_SECONDS = 86_400;
const LONGEST_METRES = 200_000;

/** The one that the builder shows and edits; an open target counts as none. */
export function primaryTarget(step: StructureStep): StepTarget | undefined {
  const target = step.targets?.[0];
  return target && hasTargetValue(target) ? target : undefined;
}

/** The step's target in percent of the threshold; 0 to 0 without one. */
export function stepPercentRange(
  step: StructureStep,
  metric: Metric,
  thresholds: IntensityThresholds,
): PercentRange {
  const target = primaryTarget(step);
  const options = { ...thresholds, targetUnit: target?.unit };
  return normalizeStoredTargetToPercent(target?.minValue, target?.maxValue, metric, options);
}

/** Writes the first target in percent. It says so, since a pair above 150 would count as watts. */
export function changeStepTarget(
  step: StructureStep,
  minValue: number,
  maxValue: number,
): StructureStep {
  const { garminTarget: _, ...kept } = step;
  const [first, ...others] = step.targets ?? [];
  return { ...kept, targets: [{ ...first, minValue, maxValue, unit: 'percent' }, ...others] };
}

/** Moves the whole target by percent points, as far as the metric goes. */
export function adjustStepIntensity(
  step: StructureStep,
  delta: number,
  metric: Metric,
  thresholds: IntensityThresholds,
): StructureStep {
  if (!primaryTarget(step)) return step;
  const { min, max } = stepPercentRange(step, metric, thresholds);
  const isHeartRate = getCategoryFromPrimaryMetric(metric) === 'hr';
  const highest = isHeartRate ? HR_PERCENT_MAX : FTP_PERCENT_MAX;
  const shift = Math.max(-min, Math.min(delta, highest - max));
  return changeStepTarget(step, roundTo(min + shift, 3), roundTo(max + shift, 3));
}

export const applyStepZone = (
  step: StructureStep,
  { minimum, maximum }: BuilderZoneRange,
): StructureStep => changeStepTarget(step, minimum, maximum);

/** The first zone that the middle of the target lies in. */
export function selectedStepZone(
  step: StructureStep,
  zones: readonly BuilderZoneRange[],
  metric: Metric,
  thresholds: IntensityThresholds,
): BuilderZoneRange | undefined {
  if (!primaryTarget(step)) return undefined;
  const { min, max } = stepPercentRange(step, metric, thresholds);
  const middle = (min + max) / 2;
  return zones.find(({ minimum, maximum }) => minimum <= middle && middle <= maximum);
}

export function changeStepLength(
  step: StructureStep,
  value: number,
  unit: string = step.length?.unit || 'second',
): StructureStep {
  const { garminDuration: _, ...kept } = step;
  const longest = unit === 'meter' ? LONGEST_METRES : LONGEST_SECONDS;
  const length = { ...step.length, unit, value: clamp(Math.round(value), 1, longest) };
  return { ...kept, length };
}
