/*
 * Checks the month helpers against fixed dates in both calendars, comparing months by their
 * calendarMonthKey strings and steps by the day they land on.
 */
import { expect, test } from 'vitest';
import { type LocaleCode, setRuntimeLocale } from '#/locale/translate';
import {
  calendarMonthKey,
  calendarMonthRange,
  calendarVisibleMonths,
  gregorianMonthSpan,
  stepMonths,
} from './months';

// 1 Mehr 1403 is a Sunday in a week that begins on Saturday, so 31 Shahrivar belongs to it too;
// the day's own month still comes first. Keys without a readable day give an empty list.
test.each([
  ['1403/7/1', ['1403/7', '1403/6']],
  ['1403/7/30', ['1403/7', '1403/8']],
  ['1403/7/10', ['1403/7']],
  ['1403/7', []],
  ['soon', []],
])('the week of %s lies in %j', (day, months) => {
  expect(calendarVisibleMonths(day).map(calendarMonthKey)).toEqual(months);
});

// Esfand has 30 days in 1403 and 29 in 1404, so both end on 20 March.
test('a month ends with its own last day, also in a leap year', () => {
  expect(calendarMonthRange({ year: 1403, month: 12 })).toEqual({
    start: '2025-02-19',
    end: '2025-03-20',
  });
  expect(calendarMonthRange({ year: 1404, month: 12 }).end).toBe('2026-03-20');
});

// 1403/9/20 is 10 December 2024, and that December runs from 11 Azar to 11 Dey.
test('December reaches into two Jalali months', () => {
  expect(gregorianMonthSpan('1403/9/20').map(calendarMonthKey)).toEqual(['1403/9', '1403/10']);
});

/** 20 Ordibehesht 1405 is 10 May 2026. */
const today = { year: 1405, month: 2, day: 20 };

// In English 1404/10/5 counts as 26 December 2025, so one step leads to 1 January, which is 11
// Dey.
test.each<[LocaleCode, string, number, string]>([
  ['fa', '1404/12/5', 1, '1405/1/1'],
  ['fa', '1405/1/5', -1, '1404/12/1'],
  ['fa', '1405/1/5', 1, '1405/2/20'],
  ['en', '1404/10/5', 1, '1404/10/11'],
  ['ar', '1405/1/20', 1, '1405/2/20'],
])(
  'in %s the month after or before %s begins on its first day, or today',
  (locale, from, months, to) => {
    setRuntimeLocale(locale);
    const [year = 0, month = 0, day = 0] = from.split('/').map(Number);
    const { year: y, month: m, day: d } = stepMonths({ year, month, day }, months, today);
    expect(`${y}/${m}/${d}`).toBe(to);
  },
);
