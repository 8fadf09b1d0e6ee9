/*
 * Covers the way from typed text to a power target in percent: reading the number, changing it by
 * a button press, and checking a pair of inputs.
 */
import { expect, test } from 'vitest';
import { nudgeIntensityInput, parseIntensityInput, resolvePowerInput } from './powerInput';

// A mark at either end is completed or dropped before parsing, but a mark alone is no number.
// Three digits after a comma are refused, not read as 1.2 or 1200.
test.each<[string, number | null]>([
  ['۱۲٫۵', 12.5],
  [' 12,5 ', 12.5],
  ['12.', 12],
  ['.5', 0.5],
  ['0', 0],
  ['.', null],
  ['', null],
  ['-5', null],
  ['1e3', null],
  ['1,200', null],
])('"%s" is read as %s', (text, value) => {
  expect(parseIntensityInput(text)).toBe(value);
});

// Empty text counts as 0, and the result is clamped after the change: 999.5 + 1 ends at 1000.
test.each<[string, number, string]>([
  ['999.5', 1, '1000'],
  ['1200', -1, '1000'],
  ['', -1, '0'],
  ['', 1, '1'],
  ['0.1', 1, '1.1'],
])('%s changed by %i is %s', (text, difference, expected) => {
  expect(nudgeIntensityInput(text, difference, 1000)).toBe(expected);
});

// The FTP is checked before the texts, so empty watts report ftpRequired. The limit is in the
// typed unit: 1000 % of 250 is 2500 W.
test.each<[string, Parameters<typeof resolvePowerInput>, object]>([
  ['one value', ['75', '', 'percent', 0, true], { minValue: 75, maxValue: 75 }],
  ['watts', ['200', '263', 'watts', 250], { minValue: 80, maxValue: 105.2 }],
  ['watts without an FTP', ['', '', 'watts', 0], { error: 'ftpRequired' }],
  ['nothing', ['80', '', 'percent', 250], { error: 'numberRequired' }],
  ['too much', ['80', '1001', 'percent', 250], { error: 'outOfBounds', limit: 1000 }],
  ['too many watts', ['80', '2501', 'watts', 250], { error: 'outOfBounds', limit: 2500 }],
  ['a crossed range', ['90', '80', 'percent', 250], { error: 'invalidRange' }],
])('%s', (_, input, expected) => {
  expect(resolvePowerInput(...input)).toEqual({ valid: !('error' in expected), ...expected });
});
