/*
 * Checks how times, paces, decimals, digits and units are written, in the app's locale and in one
 * chosen by argument.
 */
import { afterEach, expect, it } from 'vitest';
import { setRuntimeLocale } from '#/locale/translate';
import { decimals, formatTime, pace, recorderDigits, recorderUnit } from './format';

// The last test switches the locale to Arabic, which must not leak into others.
afterEach(() => setRuntimeLocale('fa'));

// In binary, 1.005 × 100 falls just short of 100.5, yet 1.01 is expected; -0.001 must lose its
// sign.
it.each([
  [formatTime, [-5, 0, 59, 3599.9, 3600, 86_400], '00:00 00:00 00:59 59:59 1:00:00 24:00:00'],
  [pace, [10, 12, 0.5, 0.4, 0, null, Number.NaN], '6:00 5:00 120:00 — — — —'],
  [(value: number) => decimals(value, 2), [1.005, -0.001, 12.344], '1.01 0.00 12.34'],
])('writes figures', (write, values, texts) => {
  expect(values.map((value) => write(value as number)).join(' ')).toBe(texts);
});

it('writes numbers and units in the language chosen for them', () => {
  expect(recorderDigits('1:۰5.٣ km')).toBe('۱:۰۵.۳ km');
  expect(recorderDigits('۱۲', 'en')).toBe('12');
  expect([recorderUnit('W'), recorderUnit('W', 'en'), recorderUnit('IF')]).toEqual([
    'وات',
    'W',
    'IF',
  ]);
  setRuntimeLocale('ar');
  expect([recorderDigits(12), recorderUnit('W')]).toEqual(['١٢', 'W']);
});
