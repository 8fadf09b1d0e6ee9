/*
 * Checks how a text is looked up, filled and cleaned of local signs, and how a change of language
 * reaches listeners and styles. The texts are added once for the whole file, under keys made up
 * for it. The current language is state of the module that the tests share, so each of them starts
 * again from Persian.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { addTexts } from './texts';
import {
  createLocaleStyles,
  isRtlLocale,
  localeValue,
  setRuntimeLocale,
  subscribeLocale,
  textFor,
} from './translate';

addTexts('fa', [
  { 'x.weight': 'مثلاً ۷۵٫۵', 'x.share': '{{share}}٪ بیشتر', 'x.all': 'فا', 'x.persianOnly': 'فقط' },
  { 'x.laps': '{{count}} {{count:lap|laps}}' },
  { 'x.count': '{{count}} of {{ total }}', 'x.inherited': '{{toString}}' },
]);
addTexts('en', [{ 'x.all': 'en', 'x.notArabic': 'English', 'x.empty': 'filled' }]);
// An empty text counts as there: the lookup falls through on a missing key alone, so 'x.empty'
// gives '' and not the English 'filled'.
addTexts('ar', [{ 'x.all': 'ar', 'x.empty': '' }]);

beforeEach(() => setRuntimeLocale('fa'));

test.each([
  ['x.all', undefined, 'فا'],
  ['x.all', 'ar', 'ar'],
  ['x.all', 'de', 'en'],
  ['x.notArabic', 'ar', 'English'],
  ['x.persianOnly', 'ar', 'فقط'],
  ['x.empty', 'ar', ''],
  ['x.weight', 'fa', 'مثلاً ۷۵.۵'],
  ['x', 'fa', 'x'],
  ['constructor', 'fa', 'constructor'],
  ['no.such{{count}}', 'fa', 'no.such{{count}}'],
])('%s in %s reads %j', (key, locale, text) => {
  expect(textFor(key, null, locale)).toBe(text);
});

// A null value leaves its placeholder as written, while 0 and '' fill it. Filling is a single
// pass, so a value that looks like a placeholder stays as it is.
test.each([
  [{ count: 3, total: '٫5' }, '3 of .5'],
  [{ count: 0, total: '' }, '0 of '],
  [{ count: null }, '{{count}} of {{ total }}'],
  [{ count: '{{total}}', total: 2 }, '{{total}} of 2'],
  [undefined, '{{count}} of {{ total }}'],
])('placeholders are filled from %j', (params, text) => {
  expect(textFor('x.count', params)).toBe(text);
});

test.each([
  [{ count: 1 }, '1 lap'],
  [{ count: '۱' }, '۱ lap'],
  [{ count: 0 }, '0 laps'],
  [{ count: 11 }, '11 laps'],
  [{}, '{{count}} {{count:lap|laps}}'],
])('a word follows its number in %j', (params, text) => {
  expect(textFor('x.laps', params)).toBe(text);
});

test('a share has the sign of all others', () => {
  expect(textFor('x.share', { share: 12 })).toBe('12% بیشتر');
});

test('only the parameters themselves fill a placeholder', () => {
  expect(textFor('x.inherited', {})).toBe('{{toString}}');
  expect(textFor('x.inherited', { toString: 'own' })).toBe('own');
});

test('a switch tells every listener once, and only a real switch does', () => {
  const listener = vi.fn();
  const stop = subscribeLocale(listener);
  subscribeLocale(listener);
  setRuntimeLocale('fa');
  expect(listener).not.toHaveBeenCalled();
  setRuntimeLocale('en');
  expect(listener).toHaveBeenCalledTimes(1);
  // The set held the listener once for both subscriptions, so this one stop silences it.
  stop();
  setRuntimeLocale('ar');
  expect(listener).toHaveBeenCalledTimes(1);
});

test('styles follow the direction, built once for each change', () => {
  const factory = vi.fn(() => ({
    row: { flexDirection: localeValue('row-reverse', 'row') },
    text: { textAlign: isRtlLocale() ? 'right' : 'left' },
  }));
  const styles = createLocaleStyles(factory);
  expect(styles.row.flexDirection).toBe('row-reverse');
  setRuntimeLocale('en');
  expect([styles.row.flexDirection, styles.text.textAlign]).toEqual(['row', 'left']);
  // One build at creation and one at the first read after the switch, which the second read
  // shares.
  expect(factory).toHaveBeenCalledTimes(2);
  expect(Object.keys(styles)).toEqual(['row', 'text']);
});
