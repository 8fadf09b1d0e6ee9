/*
 * Checks the geometry through its results: round ticks, order and filtering of readings, and which
 * dates are labelled.
 */
import { expect, it } from 'vitest';
import { metricTrendGeometry } from './geometry';

/**
 * At the default width the readings have from x 44 to x 320.
 */
const draw = (readings: [date: string, value: number][], width = 340) =>
  metricTrendGeometry(
    readings.map(([date, value]) => ({ date, value })),
    width,
    220,
  );

it.each([
  [[['2024-07-01', 70]], [68, 69, 70, 71, 72]],
  [
    [
      ['2024-07-01', 70],
      ['2024-07-05', 72.5],
    ],
    [68, 70, 72, 74],
  ],
] as [[string, number][], number[]][])('has round values beside %j', (readings, ticks) => {
  expect(draw(readings)?.ticks.map(({ value }) => value)).toEqual(ticks);
});

it('puts the readings in order and leaves out what is none', () => {
  const drawn = draw([
    ['2024-07-11', 71],
    ['2024/07/02', 90],
    ['2024-07-01', 70],
    ['2024-07-03', Number.NaN],
    ['2024-07-06', 72],
  ]);
  // Ten days span the axis, so the reading five days in lands halfway, at 182.
  expect(drawn?.coords.map(({ value, x }) => [value, x])).toEqual([
    [70, 44],
    [72, 182],
    [71, 320],
  ]);
  expect(drawn?.labelIndices).toEqual([0, 1, 2]);
  expect(draw([['2024/07/02', 90]])).toBeUndefined();
});

it('keeps a single day in the middle, and dates apart where there is little room', () => {
  const day = draw([
    ['2024-07-01', 70],
    ['2024-07-01', 71],
  ]);
  // Halfway between 44 and 320.
  expect(day?.coords.map(({ x }) => x)).toEqual([182, 182]);
  const narrow = draw(
    [
      ['2024-07-01', 70],
      ['2024-07-02', 71],
      ['2024-07-03', 70],
    ],
    160,
  );
  // The axis runs from 44 to 140 here. The middle date would be 48 from its neighbours, under the
  // 64 it needs, while the outer two are 96 apart.
  expect(narrow?.labelIndices).toEqual([0, 2]);
});
