/*
 * Checks the functions that treat a calendar day as text such as "2021-03-22": reading it,
 * counting with it, turning it into a Jalali date and back, and writing it in each language. Most
 * cases are tables of an input with the result expected. The time zone and the language are state
 * of the whole process, so tests change them in place and a hook after each one puts them back.
 */
import { afterEach, describe, expect, test } from 'vitest';
import {
  addDays,
  compactDayText,
  dateKeyOfDay,
  dateTextOfDay,
  dayOfDateKey,
  daysBetween,
  daysText,
  dayText,
  formatDay,
  jalaliOfDay,
  phoneDay,
  serverDay,
  timeText,
  weekdayOfDay,
} from './serverDay';
import { setRuntimeLocale } from './translate';

const zone = process.env.TZ;
afterEach(() => {
  process.env.TZ = zone;
  // Cases that set no language expect Persian. Without this, the second time zone below would
  // begin in the English that the first one ended with.
  setRuntimeLocale('fa');
});

test.each([
  ['2024-03-20', '2024-03-20'],
  ['2024-03-20 23:59:00', '2024-03-20'],
  ['2024-03-20T00:00:00.000000Z', '2024-03-20'],
  ['0000-00-00 00:00:00', ''],
  ['2023-02-29', ''],
  ['2024-03-201', ''],
  ['soon', ''],
  [null, ''],
])('%j names the day %j', (date, day) => {
  // An impossible date is refused and not rolled over: 2023-02-29 does not become 1 March. The day
  // is taken as it is written, so the Z of a date-time moves nothing.
  expect(serverDay(date)).toBe(day);
});

// Tehran had no midnight on 22 March 2021, and New York a day of 23 hours on 14 March.
describe.each(['Asia/Tehran', 'America/New_York', 'Pacific/Kiritimati'])('in %s', (place) => {
  test('days are counted, keyed and shown as the calendar has them', () => {
    process.env.TZ = place;
    expect(addDays('2021-03-13', 9)).toBe('2021-03-22');
    expect(addDays('2021-03-01', -1)).toBe('2021-02-28');
    // In New York the two midnights are only 215 hours apart, so dividing hours by 24 would give
    // less than 9.
    expect(daysBetween('2021-03-13', '2021-03-22')).toBe(9);
    expect(jalaliOfDay('2021-03-22')).toEqual({ year: 1400, month: 1, day: 2 });
    expect(dateKeyOfDay('2021-03-22')).toBe('1400/1/2');
    expect(dateTextOfDay('2021-03-22')).toBe('1400/01/02');
    expect(weekdayOfDay('2021-03-22')).toBe(1);
    // 01:30 on the 22nd in Tehran or Kiritimati is still the 21st in UTC, so this fails if the day
    // is taken from UTC.
    expect(phoneDay(new Date(2021, 2, 22, 1, 30))).toBe('2021-03-22');
    expect(formatDay('2021-03-22')).toBe('دوشنبه 2 فروردین 1400');
    setRuntimeLocale('en');
    expect(formatDay('2021-03-22', { day: 'numeric', month: 'long' })).toBe('22 March');
  });
});

test.each([
  ['1400/1/2', '2021-03-22'],
  ['۱۴۰۰/۰۱/۰۲', '2021-03-22'],
  ['1399/12/30', '2021-03-20'],
  ['1400/12/30', ''],
  ['1400/13/1', ''],
  ['1400/1', ''],
  [null, ''],
])('the key %j is of the day %j', (key, day) => {
  // 1399 is a leap year and has a 30 Esfand, the day before 1 Farvardin 1400; 1400 has none. The
  // day found must give the same key when written back, or the result is empty.
  expect(dayOfDateKey(key)).toBe(day);
});

test('no day stays none', () => {
  expect([addDays('', 1), dateKeyOfDay(''), jalaliOfDay('')]).toEqual(['', '', undefined]);
  // toEqual takes NaN as equal to NaN, which === would not.
  expect([daysBetween('', '2021-03-22'), weekdayOfDay('')]).toEqual([Number.NaN, Number.NaN]);
  expect(formatDay('')).toBe('—');
});

test.each([
  [
    'fa',
    '2 فروردین 1400',
    '۱۴۰۰/۰۱/۰۲',
    '2 فروردین 1400، 04:05',
    '29 اسفند 1399\u200F — 2 فروردین 1400',
  ],
  [
    'ar',
    '22 مارس 2021',
    '22 مارس 2021',
    '22 مارس 2021، 04:05',
    '19 مارس 2021\u200F — 22 مارس 2021',
  ],
  ['en', '22 Mar 2021', '22 Mar 2021', '22 Mar 2021, 04:05', '19 Mar 2021 — 22 Mar 2021'],
] as const)('%s writes days, times and ranges in one way', (locale, day, compact, time, range) => {
  setRuntimeLocale(locale);
  expect(dayText('2021-03-22')).toBe(day);
  expect(compactDayText('2021-03-22 10:00:00')).toBe(compact);
  expect(timeText(new Date(2021, 2, 22, 4, 5))).toBe(time);
  // 21 March 2021 is 1 Farvardin 1400 and Esfand 1399 had 30 days, so the 19th is 29 Esfand.
  expect(daysText('2021-03-19', '2021-03-22')).toBe(range);
  expect([compactDayText(null), timeText(Number.NaN)]).toEqual(['', '']);
});
