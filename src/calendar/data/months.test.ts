import { expect, test } from 'vitest';
import {
  calendarMonthKey,
  calendarMonthRange,
  calendarVisibleMonths,
  gregorianMonthSpan,
} from './months';

test.each([
  ['1403/7/1', ['1403/7', '1403/6']],
  ['1403/7/30', ['1403/7', '1403/8']],
  ['1403/7/10', ['1403/7']],
  ['1403/7', []],
  ['soon', []],
])('the week of %s lies in %j', (day, months) => {
  expect(calendarVisibleMonths(day).map(calendarMonthKey)).toEqual(months);
});

test('a month ends with its own last day, also in a leap year', () => {
  expect(calendarMonthRange({ year: 1403, month: 12 })).toEqual({
    start: '2025-02-19',
    end: '2025-03-20',
  });
  expect(calendarMonthRange({ year: 1404, month: 12 }).end).toBe('2026-03-20');
});

test('December reaches into two Jalali months', () => {
  expect(gregorianMonthSpan('1403/9/20').map(calendarMonthKey)).toEqual(['1403/9', '1403/10']);
});
