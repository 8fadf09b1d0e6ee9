/*
 * Pins the clock to one day, then sends typed Jalali dates through both wheel calendars and back.
 * The round trip has to end at the same normalised date.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { formatPickerDate, gregorianWheels, jalaliWheels, parsePickerDate } from './pickerDate';

// Month 6 counts from zero, so this is 23 July 2024; rows with missing parts rely on it.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 6, 23) }));
afterEach(() => void vi.useRealTimers());

// The twelfth month has 29 days in 1402 and 30 in 1403, so day 30 is lowered in one and kept in
// the other.
test.each([
  ['1403/5/2', '1403/05/02'],
  ['1403/05/02', '1403/05/02'],
  ['۱۴۰۳/۰۵/۰۲', '1403/05/02'],
  // Today is 1403/05/02.
  ['', '1403/05/02'],
  ['1401//', '1401/05/02'],
  ['1402/12/30', '1402/12/29'],
  ['1403/12/30', '1403/12/30'],
  ['1403/13/05', '1403/12/05'],
  ['1403/0/40', '1403/01/31'],
])('%s is read as %s, in both calendars', (text, written) => {
  const date = parsePickerDate(text);
  for (const { fromJalali, toJalali } of [jalaliWheels, gregorianWheels]) {
    const { year, month, day } = toJalali(fromJalali(date));
    expect(formatPickerDate(year, month, day)).toBe(written);
  }
});

test('both calendars name the same weekday', () => {
  const date = parsePickerDate('1403/01/01');
  const gregorian = gregorianWheels.fromJalali(date);
  expect(gregorian).toEqual({ year: 2024, month: 3, day: 20 });
  expect(jalaliWheels.weekdayName(date)).toBe('چهارشنبه');
  expect(gregorianWheels.weekdayName(gregorian)).toBe('الأربعاء');
});
