/*
 * Pins down the numbers behind the charts: curve paths, shares, ranges and scales, and the names,
 * durations and tooltips of zones. Most cases are tables of input and exact result, with the
 * missing and senseless inputs listed beside the ordinary ones.
 */
import { expect, test } from 'vitest';
import { areaPath, catmullRom, fraction, type Point, rangeOf, scale } from './plot';
import { zoneBarLabel, zoneBars, zoneDuration } from './zones';

test.each<[Point[], string]>([
  [[], ''],
  [[[3, 4]], ''],
  [
    [
      [0, 0],
      [6, 12],
    ],
    'M 0 0 C 1 2, 5 10, 6 12',
  ],
  [
    [
      [0, 0],
      [6, 6],
      [12, 0],
    ],
    'M 0 0 C 1 1, 4 6, 6 6 C 8 6, 11 1, 12 0',
  ],
])('a smooth curve through %j', (points, path) => {
  expect(catmullRom(points)).toBe(path);
  // An empty curve must give an empty area too, which is why the expected value starts with path
  // &&.
  expect(areaPath(path, points, 20)).toBe(path && `${path} L ${points.at(-1)?.[0]} 20 L 0 20 Z`);
});

test.each([
  [50, 200, 0.25],
  [300, 200, 1.5],
  [-20, 200, -0.1],
  ['50', 200, 0.25],
  [0, 0, 0],
  [5, 0, 0],
  [5, -1, 0],
  [Number.NaN, 10, 0],
  [Number.POSITIVE_INFINITY, 10, 0],
  [undefined, 10, 0],
  [5, Number.NaN, 0],
])('%s of %s is a share of %s', (value, max, share) => {
  expect(fraction(value, max)).toBe(share);
});

test('a range takes a day of samples, skips what is missing and is never empty', () => {
  const samples = Array.from({ length: 200_000 }, (_, at) => (at % 2 ? at : Number.NaN));
  // So many values could overflow the stack if they were spread into Math.min; odd places hold
  // their own index, hence 1 to 199,999.
  expect(rangeOf(samples)).toEqual([1, 199_999]);
  expect(rangeOf([5, 5], [0, 1])).toEqual([0, 5]);
  expect(rangeOf([Number.NaN])).toEqual([0, 1]);
  // Low and high are equal, so the span counts as 1 and 5 lands on the start, 100.
  expect(scale([5, 5], 100, 0)(5)).toBe(100);
});

test.each([
  ['Zone 1 – 2', 'Z1'],
  [' zone 120-140 ', 'Z1'],
  ['ZONE 1.5 - 2', 'Z1'],
  ['Tempo', 'Tempo'],
  ['Zone 2', 'Zone 2'],
  ['Zone 1-2 easy', 'Zone 1-2 easy'],
])('the first zone, named %j, is called %j', (label, shown) => {
  expect(zoneBarLabel(label, 0, 'name')).toBe(shown);
  expect(zoneBarLabel(label, 0, 'raw')).toBe(label);
  // 'index' ignores the label and counts from one, so index 1 gives Z2.
  expect(zoneBarLabel(label, 1, 'index')).toBe('Z2');
});

// Fractions of a second are dropped, hours appear only when needed, and they may run past two
// digits.
test.each([
  [0, '00:00'],
  [75, '01:15'],
  [59.9, '00:59'],
  [3725, '01:02:05'],
  [360_000, '100:00:00'],
  [Number.NaN, '00:00'],
])('%s seconds in a zone are written %s', (seconds, written) => {
  expect(zoneDuration(seconds)).toBe(written);
});

// A minimum of 0 is a real bound, so testing it for truthiness would lose the first tooltip.
test('a zone explains its bounds where it has both, and 0 is one', () => {
  const zone = { label: 'Easy', percent_in_zone: 10, time_in_seconds: 60 };
  const zones = [
    { ...zone, minimum: 0, maximum: 120 },
    { ...zone, minimum: 120 },
  ];
  expect(zoneBars(zones, 'name').map(({ tooltip }) => tooltip)).toEqual(['0 – 120', undefined]);
});
