import { afterEach, describe, expect, test } from 'vitest';
import {
  addDays,
  dateKeyOfDay,
  dateTextOfDay,
  dayOfDateKey,
  daysBetween,
  formatDay,
  jalaliOfDay,
  phoneDay,
  serverDay,
  weekdayOfDay,
} from './serverDay';
import { setRuntimeLocale } from './translate';

const zone = process.env.TZ;
afterEach(() => {
  process.env.TZ = zone;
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
  expect(serverDay(date)).toBe(day);
});

// Tehran had no midnight on 22 March 2021, and New York a day of 23 hours on 14 March.
describe.each(['Asia/Tehran', 'America/New_York', 'Pacific/Kiritimati'])('in %s', (place) => {
  test('days are counted, keyed and shown as the calendar has them', () => {
    process.env.TZ = place;
    expect(addDays('2021-03-13', 9)).toBe('2021-03-22');
    expect(addDays('2021-03-01', -1)).toBe('2021-02-28');
    expect(daysBetween('2021-03-13', '2021-03-22')).toBe(9);
    expect(jalaliOfDay('2021-03-22')).toEqual({ year: 1400, month: 1, day: 2 });
    expect(dateKeyOfDay('2021-03-22')).toBe('1400/1/2');
    expect(dateTextOfDay('2021-03-22')).toBe('1400/01/02');
    expect(weekdayOfDay('2021-03-22')).toBe(1);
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
  expect(dayOfDateKey(key)).toBe(day);
});

test('no day stays none', () => {
  expect([addDays('', 1), dateKeyOfDay(''), jalaliOfDay('')]).toEqual(['', '', undefined]);
  expect([daysBetween('', '2021-03-22'), weekdayOfDay('')]).toEqual([Number.NaN, Number.NaN]);
  expect(formatDay('')).toBe('—');
});
