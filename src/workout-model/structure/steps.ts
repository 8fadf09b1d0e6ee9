import type { StepLength, StructureBlock, StructureStep } from '#/backend/types';
import { serverNumber } from '../numbers';
import type { IntensityThresholds } from '../targets/metrics';
import { hasTargetValue, normalizeStoredTargetToPercent } from '../targets/storedTargets';

/** What a step's targets are read against. */
export interface StepContext extends IntensityThresholds {
  primaryIntensityMetric?: string | null;
}

export interface PercentRange {
  min: number;
  max: number;
}

/**
 * A stored count can be a slip of the finger in the millions. No workout has this many steps:
 * what lies beyond is kept in the record but neither laid out nor drawn.
 */
export const MOST_SEGMENTS = 2000;

/** As it is stored, in whatever unit. */
export const stepLength = (step: StructureStep): number => serverNumber(step.length?.value) ?? 0;

/** The units of time that lengths come in, in small letters. */
export const SECONDS_PER_UNIT: ReadonlyMap<string, number> = new Map([
  ...['second', 'seconds', 'sec', 's'].map((unit) => [unit, 1] as const),
  ...['minute', 'minutes', 'min'].map((unit) => [unit, 60] as const),
  ...['hour', 'hours', 'hr'].map((unit) => [unit, 3600] as const),
]);

const COUNTS: readonly (string | undefined)[] = ['repetition', 'rep', 'reps'];

/**
 * A step's length in seconds. A distance counts with its value as it stands, so that distance
 * steps have a width on a timeline. A small whole number without a unit means minutes.
 */
export function stepLengthSecs(length: StepLength | null | undefined): number {
  const value = serverNumber(length?.value) ?? 0;
  const unit = length?.unit?.toLowerCase();
  if (COUNTS.includes(unit)) return 0;
  if (unit) return value * (SECONDS_PER_UNIT.get(unit) ?? 1);
  return Number.isInteger(value) && value >= 1 && value <= 60 ? value * 60 : value;
}

const CLASS_RANGES = new Map<string, PercentRange>([
  ['warmup', { min: 45, max: 55 }],
  ['active', { min: 90, max: 100 }],
  ['interval', { min: 95, max: 105 }],
  ['rest', { min: 40, max: 50 }],
  ['recovery', { min: 40, max: 50 }],
  ['cooldown', { min: 40, max: 50 }],
  ['race', { min: 105, max: 120 }],
]);

/** The step's target in percent of the threshold; without one, what its intensity class implies. */
export function stepTargetRange(step: StructureStep, context: StepContext = {}): PercentRange {
  const target = step.targets?.[0];
  if (target && hasTargetValue(target)) {
    const metric = context.primaryIntensityMetric;
    const options = { ...context, targetUnit: target.unit };
    return normalizeStoredTargetToPercent(target.minValue, target.maxValue, metric, options);
  }
  const intensity = (step.intensityClass || step.intensity || '').toLowerCase();
  return { ...(CLASS_RANGES.get(intensity) ?? { min: 50, max: 60 }) };
}

const writtenLabel = (step: StructureStep): string => step.name || step.description || '';

export const stepLabel = (step: StructureStep): string => writtenLabel(step) || 'Step';

export function isRampStep(step: StructureStep): boolean {
  if (typeof step.isRamp === 'boolean') return step.isRamp;
  return step.type?.toLowerCase() === 'ramp' || /\bramp\b/i.test(writtenLabel(step));
}

/**
 * A ramp leads from the first value of its target to the second. Where they were put in order, a
 * cool-down still goes down.
 */
export function isFallingRamp(step: StructureStep): boolean {
  const [target] = step.targets ?? [];
  const [from, to] = [serverNumber(target?.minValue), serverNumber(target?.maxValue)];
  const coolsDown = /^cool/i.test(step.intensityClass || step.intensity || '');
  return isRampStep(step) && (coolsDown || (from !== null && to !== null && from > to));
}

/** An open step lasts until the athlete presses the lap button. */
export const isOpenDurationStep = (openDuration: unknown): boolean =>
  openDuration === true || openDuration === 'true' || openDuration === 1 || openDuration === '1';

export const openDurationStorageValue = (open: boolean): 'true' | 'false' =>
  open ? 'true' : 'false';

/** The step that carries the target: the step itself, or the first one nested in it. */
export function resolveStructLeafStep(step: StructureStep): StructureStep {
  const first = step.steps?.[0];
  const target = step.targets?.[0];
  if (!first || (target && hasTargetValue(target))) return step;
  return resolveStructLeafStep(first);
}

export const isRepetition = (block: StructureBlock): boolean =>
  /^(?:repetition|repeat)$/i.test(block.type ?? '');

/** How often a block's steps are done: the count of a repetition, once for any other block. */
export const blockPasses = (block: StructureBlock): number =>
  (isRepetition(block) && serverNumber(block.length?.value)) || 1;

/** How long a block's steps take when they are done once. */
export const passSeconds = ({ steps }: StructureBlock): number =>
  (steps ?? []).reduce((sum, step) => sum + stepLengthSecs(step.length), 0);
