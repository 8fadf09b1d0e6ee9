/*
 * Pins down how drumDate.ts reads, clamps and rewrites Jalali dates.
 */
import { expect, test } from 'vitest';
import { jalaliMonthDisplay, readDrumDate, turnDrum } from './drumDate';

// Empty and unreadable parts fall back to the first year, month or day. Day 40 becomes 30 in 1420
// but day 30 becomes 29 in 1404, as the last month's length depends on the year.
test.each([
  ['1370/05/09', { year: 1370, month: 5, day: 9 }],
  ['', { year: 1330, month: 1, day: 1 }],
  ['nonsense', { year: 1330, month: 1, day: 1 }],
  ['1500/13/40', { year: 1420, month: 12, day: 30 }],
  ['1404/12/30', { year: 1404, month: 12, day: 29 }],
])('the drum shows %j', (value, shown) => {
  expect(readDrumDate(value, 1330, 1420)).toEqual(shown);
});

test.each([
  ['1402/06/31', { month: 7 }, '1402/07/30'],
  ['1403/12/30', { year: 1404 }, '1404/12/29'],
  ['1402/06/31', { day: 5 }, '1402/06/05'],
])('from %s, turned to %j', (value, turned, next) => {
  expect(turnDrum(readDrumDate(value, 1330, 1420), turned)).toBe(next);
});

test('months have a name in each language, and only twelve have one', () => {
  const names = (['fa', 'en', 'ar'] as const).map((locale) => jalaliMonthDisplay(7, locale));
  expect(names).toEqual(['مهر', 'Mehr', 'مهر']);
  expect(jalaliMonthDisplay(13, 'en')).toBe('');
});
