/*
 * Checks the dial's arithmetic without drawing it: from angle to number, across the open side, and
 * from number to ratio.
 */
import { expect, test } from 'vitest';
import {
  draggedRatio,
  gaugePolar,
  gaugeRatioToValue,
  touchRatio,
  valueToGaugeRatio,
} from './geometry';

const valueAt = (angle: number) => {
  const { x, y } = gaugePolar(100, 100, 70, angle);
  return gaugeRatioToValue(touchRatio(x, y, 100, 100), 60, 300);
};

// 30 degrees counts as 390: 255 / 270 of 240 plus 60 is 287. The open side is split at 65 degrees,
// so 50 goes to the maximum and 66 to the minimum.
test.each([
  [0, 260],
  [30, 287],
  [50, 300],
  [66, 60],
  [130, 60],
  [180, 100],
  [270, 180],
])('a touch at %i degrees stands for %i', (angle, value) => {
  expect(valueAt(angle)).toBe(value);
});

test('a drag past an end of the arc stays there until the finger is back', () => {
  expect([1, 0.9, 0.6, 0.1].reduce(draggedRatio, 0.02)).toBe(0.1);
  expect([1, 0.9].reduce(draggedRatio, 0.02)).toBe(0);
  expect([0, 0.2].reduce(draggedRatio, 0.97)).toBe(1);
});

// Equal ends give 0 instead of a division by zero.
test.each([
  [400, 60, 300, 1],
  [0, 60, 300, 0],
  [110, 60, 60, 0],
])('%i between %i and %i lies at %i', (value, min, max, ratio) => {
  expect(valueToGaugeRatio(value, min, max)).toBe(ratio);
});
