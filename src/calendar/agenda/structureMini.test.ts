import { expect, test } from 'vitest';
import { flattenSteps, miniBars } from './structureMini';

const step = (seconds: number, min = 50, max = min) => ({
  length: { value: seconds, unit: 'second' },
  targets: [{ minValue: min, maxValue: max }],
});
const block = (count: unknown, steps: unknown[], type = 'repetition') => ({
  type,
  length: { value: count, unit: 'repetition' },
  steps,
});
const nested = (levels: number): unknown =>
  levels === 0 ? step(60) : block(1, [nested(levels - 1)]);

test.each([
  ['repeated', [block(3, [step(60), step(30)]), step(10)], 7],
  ['with a count of 0', [block(0, [step(60)])], 1],
  ['with a slip of the finger', [block(250, [step(60)])], 100],
  ['in a block that repeats nothing', [block(5, [step(60)], 'step')], 1],
  ['eight levels deep', [nested(8)], 1],
  ['nine levels deep', [nested(9)], 0],
  ['without end', Array(9).fill(block(100, [step(60)])), 512],
])('steps %s', (_, structure, count) => {
  expect(flattenSteps(structure)).toHaveLength(count);
});

test('bars are as wide as their steps are long, and as high as they are hard', () => {
  const [easy, , hard, ...rest] = miniBars([step(1800, 65), step(0), step(1799, 65), step(1, 130)]);
  expect(rest).toEqual([]);
  expect(easy).toMatchObject({ x: 0, height: 11 });
  expect(easy?.width).toBeCloseTo(79.2);
  expect(hard).toMatchObject({ width: 0.05, height: 22 });
});

test('a workout that only counts repetitions has no bars', () => {
  expect(miniBars([{ length: { value: 10, unit: 'repetition' } }])).toEqual([]);
});
