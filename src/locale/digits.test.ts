/*
 * Pins how numbers, dates and typed input read once their digits are converted. The display
 * formatter, the converters for measured data and the check for calendar labels run mostly over
 * tables of input and expected text, with edge cases such as empty text, null, NaN, negative zero
 * and mixed digit sets. The last table covers the choice of a name by language.
 */
import { describe, expect, test, vi } from 'vitest';
import {
  asciiDataDigits,
  createDisplayNumberFormat,
  isCalendarLabel,
  normalizeNumericInput,
  normalizePhoneInput,
  optionDisplayName,
  persianDateDigits,
} from './digits';
import type { LocaleCode } from './texts';

describe('display numbers', () => {
  test.each([
    [null, '—'],
    [undefined, '—'],
    [Number.NaN, '—'],
    ['abc', '—'],
    [Number.POSITIVE_INFINITY, '—'],
    ['', '0'],
    [0, '0'],
    [-0, '0'],
    [-0.04, '0'],
    ['1234.56', '1234.6'],
  ])('%j is shown as %s in every language', (value, text) => {
    for (const locale of ['fa', 'ar', 'en', 'fa-IR', undefined]) {
      const format = createDisplayNumberFormat(locale, {
        maximumFractionDigits: 1,
        useGrouping: false,
      });
      expect(format.format(value)).toBe(text);
      // Parts are converted one by one, apart from the whole text, so both ways have to be
      // compared.
      const parts = format.formatToParts(value).map((part) => part.value);
      expect(parts.join('')).toBe(text);
    }
  });

  // Compare -0.04 above, which rounds to zero at one decimal and is shown as 0.
  test('a number that rounds to less than zero keeps its sign', () => {
    const format = createDisplayNumberFormat('en', { maximumFractionDigits: 1 });
    expect(format.format(-0.06)).toBe('-0.1');
    expect(format.format(-1000)).toBe('-1,000');
  });

  test.each([
    ['fa', -1234.5, '\u200E−1,234.5'],
    ['ar-EG', -1234.5, '\u200E-1,234.5'],
    ['fa', 0.5, '50%'],
  ])('an iPhone that writes the digits of %s is put right', (locale, value, text) => {
    // Ignores the requested tag and digits and uses those of the row's language.
    class NumberFormat extends Intl.NumberFormat {
      constructor(_: string, options: Intl.NumberFormatOptions) {
        super(locale, { ...options, numberingSystem: undefined });
      }
    }
    vi.spyOn(Intl, 'NumberFormat').mockImplementation(NumberFormat as never);
    const style = value === 0.5 ? 'percent' : 'decimal';
    // Formatters are kept by locale and options; a tag of its own makes sure that one is created
    // under the mock.
    const format = createDisplayNumberFormat(`${locale}-x-iphone`, { style });
    expect(format.format(value)).toBe(text);
    const parts = format.formatToParts(value).map((part) => part.value);
    expect(parts.join('')).toBe(text);
  });
});

// The pattern for missing values has to match the whole text, so "NaN km" stays as it is.
test.each([
  ['۱۲٫۵ / ٣٤٬٥', '12.5 / 34٬5'],
  ['NaN', '—'],
  ['-Infinity', '—'],
  ['NaN:NaN', '—'],
  ['∞٪', '—'],
  [Number.NaN, '—'],
  [null, '—'],
  [undefined, '—'],
  ['NaN km', 'NaN km'],
  [0.1, '0.1'],
])('data %j reads %s', (value, text) => {
  expect(asciiDataDigits(value)).toBe(text);
});

test('dates get Persian digits, whatever digits they came with', () => {
  expect(persianDateDigits('1403/01/٥')).toBe('۱۴۰۳/۰۱/۵');
  expect(persianDateDigits(null)).toBe('—');
});

// A "T" right after the day rules a timestamp out, a space doesn't. Years must start with 13, 14
// or 20.
test.each([
  ['1403/1/5', true],
  ['۱۴۰۳/۰۱/۰۵', true],
  ['2024-03-20T10:00', false],
  ['2024-03-20 10:00', true],
  ['۵ مهر', true],
  ['5مهر،', true],
  ['1203/1/5', false],
  ['21403/1/5', false],
  ['1403/1/512', false],
  ['مهربان 5', false],
  ['42.2 km', false],
  [null, false],
])('%j is a calendar label: %j', (value, expected) => {
  expect(isCalendarLabel(value)).toBe(expected);
});

// Folding comes first: \D would strip Persian digits as well.
test('typed digits of every kind become ASCII ones', () => {
  expect(normalizePhoneInput('+۹۸ (٩١٢) 345-67')).toBe('9891234567');
  expect(normalizeNumericInput(' ۱٬۲۳۴٫۵ ')).toBe('1234.5');
  expect(normalizeNumericInput('1,5')).toBe('1,5');
});

// Falsy fields are skipped, so a name of 0 gives an empty text.
test.each<[object | null, LocaleCode, string | undefined, string]>([
  [{ persian_name: '', fa_name: 'دو', name: 'Run' }, 'fa', undefined, 'دو'],
  [{ name: 'Run', fa_name: 'دو' }, 'ar', undefined, 'Run'],
  [{ english_name: 'Run', name: 'دو' }, 'en', undefined, 'Run'],
  [{ label: 'Trail', fa_name: 'دو' }, 'fa', 'label', 'Trail'],
  [{ fa_name: 7 }, 'en', undefined, '7'],
  [{ name: 0 }, 'en', undefined, ''],
  [null, 'fa', undefined, ''],
])('the name of %j in %s (%s) is %j', (option, locale, field, name) => {
  expect(optionDisplayName(option, locale, field)).toBe(name);
});
