import type {
  StepTarget,
  StructureBlock,
  StructureStep,
  WorkoutStructure,
  WorkoutTypeRef,
} from '#/backend/types';
import { positiveNumber, roundTo, serverNumber } from '#/workout-model/numbers';
import { isSport } from '#/workout-model/sports/sportOf';
import { isOpenDurationStep } from '#/workout-model/structure/steps';
import {
  DEFAULT_METRIC,
  FTP_PERCENT_MAX,
  type IntensityThresholds,
  metricThreshold,
} from '#/workout-model/targets/metrics';
import {
  ABSOLUTE_POWER_THRESHOLD,
  normalizeStoredTargetToPercent,
} from '#/workout-model/targets/storedTargets';

/** What a structure plans, under the names of the workout's own fields. */
export interface PlannedMetrics {
  total_time_planned: number;
  distance_planned?: number;
  if_planned?: number;
  tss_planned?: number;
}

interface PlanningSettings extends IntensityThresholds {
  primaryIntensityMetric?: string | null;
}

export const targetValuesLookLikeWatts = (...values: number[]): boolean =>
  values.some((value) => value > ABSOLUTE_POWER_THRESHOLD);

/** The target's middle as a part of the threshold, where 1 is the threshold itself. */
export function resolveIntensityFraction(
  target: StepTarget | null | undefined,
  metric: string | null | undefined,
  thresholds: IntensityThresholds,
): number | null {
  if (!target || serverNumber(target.maxValue) === null) return null;
  const { unit } = target;
  const options = { ...thresholds, targetUnit: unit };
  const read = normalizeStoredTargetToPercent(target.minValue, target.maxValue, metric, options);
  // The zone above all others ends where no athlete can go: its middle says nothing.
  const isOpen = read.max >= FTP_PERCENT_MAX;
  const middle = isOpen ? read.min : (read.min + read.max) / 2;
  if (!(middle > 0)) return null;
  const isPower = (metric || DEFAULT_METRIC) === DEFAULT_METRIC;
  const saysPercent = unit === 'percent' || unit === DEFAULT_METRIC;
  if (isPower && !saysPercent && targetValuesLookLikeWatts(read.min, read.max, middle)) return null;
  return middle / 100;
}

const SECONDS = new Map([
  ['second', 1],
  ['minute', 60],
]);

/** A distance takes as long as its intensity lets it, where the threshold speed is known. */
function measureStep(
  step: StructureStep,
  fraction: number | null,
  settings: PlanningSettings,
): { seconds: number; metres: number } {
  if (isOpenDurationStep(step.openDuration)) return { seconds: 0, metres: 0 };
  const value = Math.max(0, serverNumber(step.length?.value) ?? 0);
  const unit = step.length?.unit ?? '';
  if (unit !== 'meter') {
    return { seconds: Math.round(value * (SECONDS.get(unit) ?? 0)), metres: 0 };
  }
  const metres = Math.round(value);
  const speed = positiveNumber(settings.thresholdSpeedMps);
  if (speed === null || metres === 0) return { seconds: 0, metres };
  return { seconds: Math.max(1, Math.round(metres / (speed * (fraction ?? 1)))), metres };
}

/** The planned duration, distance and load of a structure's blocks. */
export function calculatePlannedMetricsFromBlocks(
  blocks: readonly StructureBlock[],
  settings: PlanningSettings,
): PlannedMetrics {
  let time = 0;
  let distance = 0;
  let weighted = 0;
  for (const block of blocks) {
    if (!block.type) continue;
    const count = Math.max(1, serverNumber(block.length?.value) || 1);
    for (const step of block.steps ?? []) {
      const metric = settings.primaryIntensityMetric;
      const fraction = resolveIntensityFraction(step.targets?.[0], metric, settings);
      const { seconds, metres } = measureStep(step, fraction, settings);
      time += seconds * count;
      distance += metres * count;
      weighted += seconds * (fraction ?? 0) * count;
    }
  }
  const planned: PlannedMetrics = { total_time_planned: time };
  if (distance > 0) planned.distance_planned = distance;
  if (weighted > 0 && metricThreshold(settings.primaryIntensityMetric, settings) !== null) {
    const intensity = weighted / time;
    planned.if_planned = roundTo(intensity, 2);
    planned.tss_planned = Math.round((time * intensity ** 2) / 36);
  }
  return planned;
}

/** The same of a whole structure, which knows its own metric, or of bare blocks. */
export function calculatePlannedMetricsFromStructure(
  structure: WorkoutStructure | readonly StructureBlock[],
  settings: PlanningSettings,
): PlannedMetrics {
  if (!('structure' in structure)) return calculatePlannedMetricsFromBlocks(structure, settings);
  const primaryIntensityMetric =
    structure.primaryIntensityMetric || settings.primaryIntensityMetric || DEFAULT_METRIC;
  return calculatePlannedMetricsFromBlocks(structure.structure, {
    ...settings,
    primaryIntensityMetric,
  });
}

/**
 * What the steps plan in a sport. The athlete's threshold speed is that of runs: how long any other
 * sport takes over a distance is open, and then so are the duration and the load of the whole.
 */
export function plannedInSport(
  workoutType: WorkoutTypeRef | null | undefined,
  blocks: readonly StructureBlock[],
  settings: PlanningSettings,
): PlannedMetrics {
  const planned = calculatePlannedMetricsFromBlocks(blocks, settings);
  const { distance_planned } = planned;
  const isTimed =
    positiveNumber(settings.thresholdSpeedMps) !== null &&
    isSport({ workout_type: workoutType }, 'Run');
  return distance_planned === undefined || isTimed
    ? planned
    : { total_time_planned: 0, distance_planned };
}
