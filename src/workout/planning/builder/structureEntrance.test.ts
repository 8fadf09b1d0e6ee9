/*
 * Checks blocksForEditing on small structures: first the shape that blocks get for the builder,
 * then whether targets without a unit are read as heart beats or as percent. The bare steps made
 * here have their length in minutes, and their targets are read back from the first inner step of
 * every opened block.
 */
import { expect, test } from 'vitest';
import type { StepTarget, StructureBlock } from '#/backend/types';
import { blocksForEditing } from './structureEntrance';

/**
 * The unit stays undefined unless it is given, which leaves the reading of the numbers to the code
 * under test.
 */
const bare = (minValue: number, maxValue: number, unit?: string): StructureBlock => ({
  type: 'step',
  length: { value: 10, unit: 'minute' },
  targets: [{ minValue, maxValue, unit }],
});
const targetsOf = (blocks: StructureBlock[]) =>
  blocks.map(({ steps }) => {
    // A step that stood alone is wrapped by now, so its target lies one level deeper than where
    // bare put it.
    const target: StepTarget | undefined = steps?.[0]?.targets?.[0];
    return [target?.minValue, target?.maxValue];
  });

test('a step from elsewhere keeps what the builder doesn’t know, and counts in seconds', () => {
  const stored = { ...bare(50, 60), name: 'Easy', garminTarget: { zone: 2 } };
  const [block] = blocksForEditing([stored], 'percentOfFtp', { ftp: 250 });
  expect(block).toMatchObject({
    type: 'step',
    length: { value: 1, unit: 'repetition' },
    steps: [{ name: 'Easy', garminTarget: { zone: 2 }, length: { value: 600, unit: 'second' } }],
  });
  // The inner step has neither a length nor targets: the null length survives, and targets become
  // an empty list.
  const repeat = { type: 'repetition', length: { value: 3 }, steps: [{ length: null }] };
  expect(blocksForEditing([repeat], 'percentOfFtp', {})).toMatchObject([
    { ...repeat, steps: [{ targets: [] }] },
  ]);
  // A repetition without steps or targets isn't wrapped, as it would then turn into a step of its
  // own.
  const emptied = { type: 'repetition', length: { value: 5, unit: 'repetition' }, steps: [] };
  expect(blocksForEditing([emptied], 'percentOfFtp', {})).toEqual([emptied]);
});

test.each<[string, StructureBlock[], object, number[][]]>([
  [
    'beats beside larger ones',
    [bare(125, 140), bare(150, 165)],
    { ltHr: 165 },
    [
      [76, 85],
      [91, 100],
    ],
  ],
  [
    'percent',
    [bare(75, 85), bare(95, 105)],
    { ltHr: 165 },
    [
      [75, 85],
      [95, 105],
    ],
  ],
  [
    'beats without a threshold',
    [bare(125, 140), bare(150, 165)],
    {},
    [
      [125, 140],
      [150, 165],
    ],
  ],
  [
    'percent that say so',
    [bare(125, 140, 'percent'), bare(150, 165)],
    { ltHr: 165 },
    [
      [125, 140],
      [91, 100],
    ],
  ],
])('%s are read as such', (_, blocks, thresholds, expected) => {
  // With a threshold of 165, 125 beats are 125 / 165 = 75.8, rounded to 76, and 140 become 85. The
  // larger step decides for both, unless a target names its unit.
  expect(targetsOf(blocksForEditing(blocks, 'percentOfLTHR', thresholds))).toEqual(expected);
});
