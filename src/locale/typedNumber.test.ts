/*
 * Checks what typed text counts as a number, where null means nothing typed and NaN not a number,
 * and the stricter measurement, where all that isn't above zero is null.
 */
import { expect, test } from 'vitest';
import { parsePositiveMeasurement, typedNumber } from './typedNumber';

// '1,200' may mean 1200 or 1.2 and is refused, while '0,125' can only be a fraction. 400 nines
// overflow to Infinity, which becomes NaN.
test.each([
  [' ۱۲٫۵ ', 12.5],
  ['٧٥', 75],
  ['1,5', 1.5],
  ['0,125', 0.125],
  ['1.250', 1.25],
  ['  ', null],
  ['1,200', Number.NaN],
  ['۱٬۲۰۰', Number.NaN],
  ['1.000,5', Number.NaN],
  ['7x', Number.NaN],
  ['5.', Number.NaN],
  ['.5', Number.NaN],
  ['-3', Number.NaN],
  ['1e3', Number.NaN],
  ['9'.repeat(400), Number.NaN],
])('%j is the number %j', (text, number) => {
  expect(typedNumber(text)).toBe(number);
});

test.each([
  ['-۳٫۵', -3.5],
  ['−4', -4],
  ['4', 4],
  ['-', Number.NaN],
  ['--4', Number.NaN],
  ['-1,200', Number.NaN],
])('%j, where it may be negative, is %j', (text, number) => {
  expect(typedNumber(text, true)).toBe(number);
});

test.each([
  ['٧٥٫٥', 75.5],
  ['۷۵', 75],
  ['0', null],
  ['0.00', null],
  ['75.', null],
  ['.5', null],
  ['-5', null],
  ['7,5', null],
  ['1e3', null],
  ['9'.repeat(400), null],
  ['', null],
])('the measurement %j is %j', (text, number) => {
  expect(parsePositiveMeasurement(text)).toBe(number);
});
