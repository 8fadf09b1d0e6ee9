/*
 * Converts stored blocks into two shapes: groups for a list of steps, and numbered steps that a
 * builder can edit. The builder's steps can then be unrolled into the order in which they are
 * done. Ranges, lengths and ramps are worked out once, on conversion, so the unrolled list needs
 * no thresholds.
 */
import type { StructureBlock, StructureStep, WorkoutStructure } from '#/backend/types';
import {
  blockPasses,
  isFallingRamp,
  isRampStep,
  isRepetition,
  MOST_SEGMENTS,
  type StepContext,
  stepLabel,
  stepLengthSecs,
  stepTargetRange,
} from './steps';
import { type WorkoutZone, zoneForPct } from './zoneColors';

export interface SimpleBuilderStep {
  id: number;
  type: 'simple';
  name: string;
  /** Seconds. */
  duration: number;
  /**
   * Both bounds are in percent of the threshold. The direction of a ramp is kept in falls, not in
   * their order.
   */
  min: number;
  max: number;
  zone: WorkoutZone;
  isRamp: boolean;
  /** A ramp goes from the higher value to the lower one. */
  falls: boolean;
}

interface RepeatBuilderStep {
  id: number;
  type: 'repeat';
  count: number;
  steps: SimpleBuilderStep[];
}

export type BuilderStep = SimpleBuilderStep | RepeatBuilderStep;

/** A block as a list of steps shows it. */
export interface StructureDisplayBlock {
  kind: 'repeat' | 'step';
  steps: StructureStep[];
  repeatCount: number;
}

export function groupStructureBlocksForDisplay(
  blocks: readonly StructureBlock[],
): StructureDisplayBlock[] {
  return blocks.map((block) => {
    const steps = block.steps ?? [];
    const passes = blockPasses(block);
    if (steps.length > 0 && passes > 1) return { kind: 'repeat', steps, repeatCount: passes };
    // Several steps stay together as a group even when they are done once. A single step done once
    // is shown as a plain step, even if its block is a repetition.
    if (steps.length > 1) return { kind: 'repeat', steps, repeatCount: 1 };
    // A block without steps stands for itself as the step.
    return { kind: 'step', steps: [steps[0] ?? block], repeatCount: 1 };
  });
}

/**
 * The zone is that of the middle of the range: a step with neither target nor intensity class gets
 * 50 to 60, so 55, which is zone 1.
 */
export function builderStep(
  step: StructureStep,
  id: number,
  context?: StepContext,
): SimpleBuilderStep {
  const { min, max } = stepTargetRange(step, context);
  return {
    id,
    type: 'simple',
    name: stepLabel(step),
    duration: stepLengthSecs(step.length),
    min,
    max,
    zone: zoneForPct((min + max) / 2),
    isRamp: isRampStep(step),
    falls: isFallingRamp(step),
  };
}

/** The structure as the builder edits it, with ids from 1 on in reading order. */
export function apiStructureToBuilderSteps(
  structure: WorkoutStructure | null | undefined,
  thresholds: StepContext = {},
): BuilderStep[] {
  // The caller's metric wins; an empty one gives way to the structure's own.
  const context: StepContext = {
    ...thresholds,
    primaryIntensityMetric: thresholds.primaryIntensityMetric || structure?.primaryIntensityMetric,
  };
  let id = 0;
  return (structure?.structure ?? []).map((block): BuilderStep => {
    const steps = block.steps ?? [];
    // Unlike in the display groups, a repetition with a single step remains a repeat even at a
    // count of 1. One without steps becomes a simple step.
    if (steps.length < 2 && !(steps[0] && isRepetition(block)))
      return builderStep(steps[0] ?? block, ++id, context);
    // The repeat takes its number before its children do, so this must stay ahead of the steps. A
    // single step followed by a repeat of two gives 1, then 2 with 3 and 4 inside.
    return {
      id: ++id,
      type: 'repeat',
      count: blockPasses(block),
      steps: steps.map((step) => builderStep(step, ++id, context)),
    };
  });
}

/** The steps as they are done, one after the other. */
export function flattenBuilderSteps(steps: readonly BuilderStep[]): SimpleBuilderStep[] {
  const flat: SimpleBuilderStep[] = [];
  for (const step of steps) {
    const [count, children] = step.type === 'repeat' ? [step.count, step.steps] : [1, [step]];
    // An empty repeat would never reach the cap.
    const passes = children.length > 0 ? count : 0;
    // Each pass adds the same step objects again, so ids recur in the result and a change to one
    // shows in all its passes. The cap is checked between passes, so the last one is complete.
    for (let pass = 0; pass < passes && flat.length < MOST_SEGMENTS; pass++) flat.push(...children);
  }
  return flat;
}
