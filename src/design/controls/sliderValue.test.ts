/*
 * Checks rounding to steps and the place between the bounds, with broken ranges and NaN among the
 * cases. With step 2, 5 rounds to 6 and is held at the bound 5; -1 must give 0, since toBe refuses
 * -0.
 */
import { expect, test } from 'vitest';
import { sliderFraction, snap } from './sliderValue';

test.each([
  [93.7, 75, 125, 1, 94],
  [2.5, 1, 5, 1, 3],
  [1, 1, 5, 2, 2],
  [5, 1, 5, 2, 5],
  [0, 1, 5, 2, 1],
  [1300, 100, 1200, 10, 1200],
  [0.3, 0, 1, 0.1, 0.3],
  [0.29, 0, 1, 0.001, 0.29],
  [-1, -10, 10, 2, 0],
  [4.6, 0, 10, 0, 5],
  [4.6, 0, 10, -5, 5],
  [Number.NaN, 2, 10, 1, 2],
])(
  '%d between %d and %d in steps of %d is %d',
  (value, minimumValue, maximumValue, step, result) => {
    expect(snap(value, { minimumValue, maximumValue, step })).toBe(result);
  },
);

test.each([
  [100, 75, 125, 0.5],
  [130, 75, 125, 1],
  [5, 5, 5, 0],
  [Number.NaN, 0, 10, 0],
])('%d between %d and %d stands at %d', (value, minimumValue, maximumValue, fraction) => {
  expect(sliderFraction(value, { minimumValue, maximumValue })).toBe(fraction);
});
