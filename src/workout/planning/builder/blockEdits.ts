import type { StructureBlock, StructureStep } from '#/backend/types';
import { blockPasses, isRepetition } from '#/workout-model/structure/steps';

/**
 * Blocks are never changed in place: each edit gives a new list, in which what wasn't touched is the
 * same as before.
 */
type Blocks = readonly StructureBlock[];

/** Where a step stands: its block, and its place among the steps of the block. */
export interface StepAddress {
  parentIndex: number;
  index: number;
}

/** What isn't a single step is drawn as a repetition, whatever its type says. */
export const isStepBlock = (block: StructureBlock): boolean => block.type === 'step';

/** The step that an entry of a block stands for: itself, or the one that it wraps. */
export const wrappedStep = (entry: StructureStep): StructureStep => entry.steps?.[0] ?? entry;

export function stepAt(blocks: Blocks, { parentIndex, index }: StepAddress) {
  const entry = blocks[parentIndex]?.steps?.[index];
  return entry && wrappedStep(entry);
}

export function replaceStep(
  blocks: Blocks,
  { parentIndex, index }: StepAddress,
  step: StructureStep,
): StructureBlock[] {
  return replaceBlock(blocks, parentIndex, (block) => ({
    ...block,
    steps: (block.steps ?? []).map((entry, at) => {
      if (at !== index) return entry;
      return entry.steps?.length ? { ...entry, steps: [step] } : step;
    }),
  }));
}

export const replaceBlock = (
  blocks: Blocks,
  at: number,
  change: (block: StructureBlock) => StructureBlock,
): StructureBlock[] => blocks.map((block, index) => (index === at ? change(block) : block));

/** A repetition keeps all else of its length, such as the unit. */
export const changeRepeatCount = (blocks: Blocks, at: number, value: number): StructureBlock[] =>
  replaceBlock(blocks, at, (block) => ({ ...block, length: { ...block.length, value } }));

/** Takes out a block, or with a parent one of that block's steps. */
export function removeStep(
  blocks: Blocks,
  parentIndex: number | null,
  index: number,
): StructureBlock[] {
  if (parentIndex === null) return blocks.filter((_, at) => at !== index);
  return replaceBlock(blocks, parentIndex, (block) => ({
    ...block,
    steps: block.steps?.filter((_, at) => at !== index),
  }));
}

const copyOf = (block: StructureBlock): StructureBlock => JSON.parse(JSON.stringify(block));

export function duplicateBlock(blocks: Blocks, at: number): StructureBlock[] {
  return blocks.flatMap((block, index) => (index === at ? [block, copyOf(block)] : [block]));
}

export const appendBlocks = (blocks: Blocks, added: Blocks): StructureBlock[] => [
  ...blocks,
  ...added.map(copyOf),
];

/** As many steps as are done one after the other. */
export function countSteps(blocks: Blocks): number {
  return blocks.reduce(
    (count, block) =>
      count + (isRepetition(block) ? blockPasses(block) * (block.steps?.length ?? 0) : 1),
    0,
  );
}
