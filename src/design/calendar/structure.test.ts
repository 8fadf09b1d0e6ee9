/*
 * Checks how a planned workout becomes bar segments, and how those segments become one path for
 * each colour. The inputs are built by two small helpers and leave out or distort what a server
 * might send, since parsing has to give usable numbers for them all.
 */
import { expect, test } from 'vitest';
import type { Numeric, StructureBlock } from '#/backend/types';
import { parseWorkoutStructure, structurePaths, XeltoStructureColors } from './structure';

const workout = (...blocks: StructureBlock[]) => [{ structure: { structure: blocks } }];
const step = (value: Numeric, maxValue?: number, intensityClass?: string) => ({
  length: { value },
  targets: [{ maxValue }],
  intensityClass,
});

test.each([
  ['no workout', []],
  ['a workout without a structure', [{}]],
  ['blocks without steps', workout({}, { steps: [] })],
  ['only the second workout has one', [{}, ...workout({ steps: [step(1)] })]],
  ['nothing at all', null],
])('nothing to draw: %s', (_, workouts) => {
  expect(parseWorkoutStructure(workouts)).toEqual([]);
});

test('steps get their share, height and colour, whatever the server leaves out', () => {
  const { warmUp, rest, intensity } = XeltoStructureColors;
  const steps = [
    step(600, 100, 'warmUp'),
    step('90', 50, 'rest'),
    step(-3, 10, 'warmup'),
    step(0, 250),
    {},
  ];
  // Heights are maxValue * 9 / 100, rounded and held from 2 to 9: 50 gives 4.5 and so 5, 10 gives
  // 0.9 and so 2. The kind is matched by case, so "warmup" gets the intensity colour.
  expect(parseWorkoutStructure(workout({ steps }))).toEqual([
    { ratio: 600, height: 9, color: warmUp },
    { ratio: 90, height: 5, color: rest },
    { ratio: 1, height: 2, color: intensity },
    { ratio: 1, height: 9, color: intensity },
    { ratio: 1, height: 5, color: intensity },
  ]);
});

// 2.9 is floored to two runs; 10,000 would go on, but the list is cut at 512 segments.
test.each([
  [3, 6],
  [0, 2],
  [-2, 2],
  ['x', 2],
  [2.9, 4],
  [10_000, 512],
])('a repetition of %s runs of two steps gives %i segments', (value, count) => {
  const block = { type: 'repetition', length: { value }, steps: [step(1), step(2)] };
  const segments = parseWorkoutStructure(workout(block));
  expect(segments).toHaveLength(count);
  expect(segments.slice(0, 2).map(({ ratio }) => ratio)).toEqual([1, 2]);
});

test('a bar has one path for each colour and ends at its right edge', () => {
  const segment = (ratio: number, color: string) => ({ ratio, height: 5, color });
  // The x after a Q is a corner of a bar, so the greatest one is the right edge.
  const right = (path = '') =>
    Math.max(...[...path.matchAll(/Q([\d.]+)/g)].map(([, x]) => Number(x)));
  const paths = structurePaths([segment(1, 'a'), segment(2, 'b'), segment(1, 'a')], 40, 0);
  expect([...paths.keys()]).toEqual(['a', 'b']);
  expect([right(paths.get('b')), right(paths.get('a'))]).toEqual([30, 40]);
  // With a gap after each, five hundred steps would need more room than there is.
  const many = structurePaths(Array(500).fill(segment(1, 'a')), 40, 1);
  expect(right(many.get('a'))).toBeCloseTo(40, 1);
});
