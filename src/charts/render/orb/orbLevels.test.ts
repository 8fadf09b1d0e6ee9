/*
 * Checks the fill and the colour of the orbs at their limits, and for input that isn't a usable
 * number.
 */
import { expect, test } from 'vitest';
import { amountOf } from '#/workout-model/numbers';
import { formOrbColor, formOrbFill, formOrbFitnessFill } from './orbLevels';

test.each([
  ['', null, null],
  ['  ', null, null],
  [-3, null, null],
  ['12', 12, 12 / 130],
  [200, 200, 1],
])('a fitness load of %j', (value, load, fill) => {
  expect(amountOf(value)).toBe(load);
  expect(formOrbFitnessFill(value)).toBe(fill);
});

// At -15 the fill is (-15 + 30) / 60 = 0.25, and half the way from grey to red gives 225 + 14 ×
// 0.5 = 232.
test.each([
  [undefined, null, 'rgb(225, 229, 231)'],
  ['5' as unknown as number, null, 'rgb(225, 229, 231)'],
  [-45, 0, 'rgb(239, 68, 68)'],
  [-15, 0.25, 'rgb(232, 149, 150)'],
  [-1, 29 / 60, 'rgb(225, 224, 226)'],
  [0, 0.5, 'rgb(164, 238, 13)'],
  [45, 1, 'rgb(164, 238, 13)'],
])('a form of %j', (form, fill, color) => {
  expect(formOrbFill(form)).toBe(fill);
  expect(formOrbColor(form)).toBe(color);
});
