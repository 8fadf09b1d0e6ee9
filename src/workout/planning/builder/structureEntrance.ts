import type { StepTarget, StructureBlock, StructureStep } from '#/backend/types';
import { serverNumber } from '#/workout-model/numbers';
import { isRepetition, SECONDS_PER_UNIT } from '#/workout-model/structure/steps';
import {
  getCategoryFromPrimaryMetric,
  type IntensityThresholds,
  metricThreshold,
} from '#/workout-model/targets/metrics';
import {
  normalizeWorkoutBlocksTargets,
  storedTargetsLookLikeAbsolute,
} from '#/workout-model/targets/storedTargets';

/** Lengths in time as the builder counts them: in seconds. */
function inSeconds(length: StructureStep['length']): StructureStep['length'] {
  const scale = SECONDS_PER_UNIT.get(length?.unit?.toLowerCase() ?? '');
  const value = serverNumber(length?.value);
  if (!scale || value === null) return length;
  return { ...length, value: value * scale, unit: 'second' };
}

const openStep = (step: StructureStep): StructureStep => ({
  ...step,
  length: inSeconds(step.length),
  ...(step.steps ? { steps: step.steps.map(openStep) } : { targets: step.targets ?? [] }),
});

/** A block that is a step itself gets one to edit; a repetition may have lost all of its steps. */
function openBlock(block: StructureBlock): StructureBlock {
  if (block.steps?.length) return openStep(block);
  if (isRepetition(block) && !block.targets?.length) return { ...block, steps: [] };
  const { begin, end, type, steps: _, ...step } = block;
  return {
    begin,
    end,
    type: 'step',
    length: { value: 1, unit: 'repetition' },
    steps: [openStep(step)],
  };
}

const firstTargets = (steps: readonly StructureStep[]): StepTarget[] =>
  steps.flatMap((step) =>
    step.steps?.length ? firstTargets(step.steps) : (step.targets?.[0] ?? []),
  );

/**
 * Watts and beats are told from percent by their size, which fails for an easy step of 125 beats.
 * Who writes one target of a structure in beats writes them all so.
 */
function sayPercentOfAbsolute(step: StructureStep, threshold: number): StructureStep {
  const convert = (value: StepTarget['minValue']) => {
    const number = serverNumber(value);
    return number === null ? value : Math.round((number / threshold) * 100);
  };
  const targets = step.targets?.map((target, at) =>
    at > 0 || target.unit
      ? target
      : {
          ...target,
          minValue: convert(target.minValue),
          maxValue: convert(target.maxValue),
          unit: 'percent',
        },
  );
  const steps = step.steps?.map((each) => sayPercentOfAbsolute(each, threshold));
  return { ...step, ...(targets && { targets }), ...(steps && { steps }) };
}

/**
 * The blocks of a stored, generated or drafted structure as the builder edits them. What it doesn't
 * know of a step stays in it.
 */
export function blocksForEditing(
  blocks: readonly StructureBlock[],
  metric: string,
  thresholds: IntensityThresholds,
  targetMode?: string | null,
): StructureBlock[] {
  const opened = blocks.map(openBlock);
  const threshold = metricThreshold(metric, thresholds);
  const bare = firstTargets(opened).filter(({ unit }) => !unit);
  const isAbsolute =
    getCategoryFromPrimaryMetric(metric) === 'hr' &&
    bare.some(({ minValue, maxValue }) => {
      const low = serverNumber(minValue) ?? 0;
      return storedTargetsLookLikeAbsolute(low, serverNumber(maxValue) ?? low, metric);
    });
  const said =
    isAbsolute && threshold !== null
      ? opened.map((block) => sayPercentOfAbsolute(block, threshold))
      : opened;
  return normalizeWorkoutBlocksTargets(said, metric, thresholds, targetMode);
}
