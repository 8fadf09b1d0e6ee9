/*
 * Tests the edits on a workout's list of blocks, along with the counting of steps, the renewal of
 * offsets and the small bars that stand for a palette entry. Several tests share one list of three
 * blocks, which works only because no edit changes its input. `toEqual` asks for the same content,
 * `toBe` for the same object, and the difference matters: row names are kept by object.
 */
import { expect, test } from 'vitest';
import type { StructureBlock } from '#/backend/types';
import {
  appendBlocks,
  changeRepeatCount,
  countSteps,
  duplicateBlock,
  removeStep,
  replaceStep,
  stepAt,
} from './blockEdits';
import { renewOffsets } from './blockOffsets';
import { buildPillBars, PALETTE_BLOCKS } from './palette';

const step = (name: string): StructureBlock => ({ type: 'step', steps: [{ name }] });
/**
 * Without names it has an empty list of steps; an undefined value stands for a repetition that
 * doesn't say its count.
 */
const repeat = (value: number | undefined, ...names: string[]): StructureBlock => ({
  type: 'repetition',
  length: { value, unit: 'repetition' },
  steps: names.map((name) => ({ name })),
});
const blocks = [step('warm-up'), repeat(4, 'on', 'off', 'rest'), step('cool-down')];

test('a changed step leaves all others as they were', () => {
  const place = { parentIndex: 1, index: 1 };
  const changed = replaceStep(blocks, place, { name: 'walk' });
  expect(changed[1]).toEqual(repeat(4, 'on', 'walk', 'rest'));
  expect(blocks[1]).toEqual(repeat(4, 'on', 'off', 'rest'));
  expect([changed[0], changed[2], changed[1]?.steps?.[0]]).toEqual([
    ...[blocks[0], blocks[2], blocks[1]?.steps?.[0]],
  ]);
  // An equal copy would pass the check above but not this one: an untouched block has to stay the
  // same object.
  expect(changed[0]).toBe(blocks[0]);
});

test('a step that is wrapped in another one keeps its wrapping', () => {
  // Spreading `step('on')` gives the entry steps of its own, which is what makes it a wrapper.
  // Only the inner step may change, so the entry's length has to survive.
  const wrapped = { ...repeat(2), steps: [{ type: 'step', length: { value: 1 }, ...step('on') }] };
  const place = { parentIndex: 0, index: 0 };
  expect(stepAt([wrapped], place)).toEqual({ name: 'on' });
  expect(replaceStep([wrapped], place, { name: 'off' })[0]?.steps).toEqual([
    { type: 'step', length: { value: 1 }, steps: [{ name: 'off' }] },
  ]);
});

test('steps are counted as they are done', () => {
  const counts = [
    blocks,
    [repeat(0, 'on', 'off')],
    [repeat(undefined, 'on')],
    removeStep([repeat(4, 'on')], 0, 0),
    changeRepeatCount(blocks, 1, 10),
    removeStep(blocks, null, 1),
  ].map(countSteps);
  // The first is 1 + 4 × 3 + 1 = 14. A count of zero or none is one pass, giving 2 and 1. Four
  // passes of nothing are 0, ten passes give 1 + 30 + 1 = 32, and without the repetition 2 are
  // left.
  expect(counts).toEqual([14, 2, 1, 0, 32, 2]);
});

test('after an edit the blocks lie one behind the other', () => {
  const seconds = (value: number) => ({ steps: [{ length: { value, unit: 'second' } }] });
  const edited: StructureBlock[] = [
    { type: 'step', begin: 600, end: 900, ...seconds(300) },
    { type: 'repetition', length: { value: 3 }, ...seconds(60) },
    { type: 'step', begin: 0, end: 600, ...seconds(1200) },
  ];
  // The old offsets play no part: 300 seconds end at 300, and 3 × 60 more at 480, where the last
  // block begins. The repetition had no offsets and gets none, but its time still counts.
  expect(renewOffsets(edited).map(({ begin, end }) => [begin, end])).toEqual([
    [0, 300],
    [undefined, undefined],
    [480, 1680],
  ]);
});

test('copies share nothing with what they were copied from', () => {
  const twice = duplicateBlock(blocks, 1);
  expect(twice.map((block) => block.type)).toEqual(['step', 'repetition', 'repetition', 'step']);
  expect(twice[2]?.steps?.[0]).not.toBe(twice[1]?.steps?.[0]);
  const [interval] = PALETTE_BLOCKS.filter(({ id }) => id === 'interval');
  const added = appendBlocks(appendBlocks([], interval?.blocks ?? []), interval?.blocks ?? []);
  expect(added[0]).toEqual(added[1]);
  // If both additions shared their objects, the two rows would get one and the same name.
  expect(added[0]?.steps?.[0]).not.toBe(added[1]?.steps?.[0]);
});

test.each<[string, number[], number | undefined]>([
  ['interval', [100, 55, 100, 55, 100, 55], 5],
  ['rampup', [65, 75, 85, 65, 75, 85], 1],
  ['warmup', [50], undefined],
])('the pill of %s shows what it adds', (id, heights, count) => {
  const entry = PALETTE_BLOCKS.find((each) => each.id === id);
  // An unknown id falls back to an empty list, so the comparison fails instead of the lookup
  // throwing.
  const pill = buildPillBars(entry?.blocks ?? []);
  expect([pill.bars.map(({ value }) => value), pill.count]).toEqual([heights, count]);
});

test('a repetition without steps has nothing to show', () => {
  expect(buildPillBars([repeat(3)]).bars).toEqual([]);
});
