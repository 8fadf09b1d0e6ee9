import { afterEach, describe, expect, it, vi } from 'vitest';
import { setRuntimeLocale } from '#/locale/translate';
import {
  calendarDayTimestamp,
  chartDate,
  chartDateRange,
  chartDay,
  chartPeriod,
  chartTime,
  DAY_MS,
  isCut,
} from './days';
import {
  chartXLabelStep,
  fmtMin,
  formatAxisValue,
  formatBarValue,
  formatChartDayMonth,
  formatZoneHours,
  shouldShowChartXLabel,
} from './formats';

afterEach(() => setRuntimeLocale('fa'));

describe('days', () => {
  it("keeps the server's day in every time zone", () => {
    const time = chartTime('2024-07-03T23:30:00+03:30');
    expect(time).toBe(Date.UTC(2024, 6, 3));
    expect(chartDay(time + DAY_MS - 1)).toBe('2024-07-03');
    expect(chartTime('2023-02-29')).toBeNaN();
    expect(calendarDayTimestamp(new Date(2024, 6, 3, 0, 5).getTime())).toBe(time);
  });

  it.each([
    ['day', '2024-02-10', '2024-02-10', '2024-02-10'],
    ['week', '2024-10-04', '2024-09-28', '2024-10-04'],
    ['week', '2024-10-05', '2024-10-05', '2024-10-11'],
    ['month', '2024-02-10', '2024-02-01', '2024-02-29'],
    ['month', '2024-12-31', '2024-12-01', '2024-12-31'],
  ] as const)('finds the %s of %s', (group, day, first, last) => {
    expect(chartPeriod(chartTime(day), group).map(chartDay)).toEqual([first, last]);
  });

  it.each([
    ['begins with the days read', '2024-10-05', '2024-10-11', '2024-10-11', false],
    ['began before them', '2024-09-28', '2024-10-04', '2024-10-11', true],
    ['ends after them', '2024-10-05', '2024-10-11', '2024-10-10', true],
    ['goes on, whatever was asked for', '2024-10-19', '2024-10-25', '2024-10-31', true],
    // Where the athlete lives it is a day later than here.
    ['is a single day', '2024-10-23', '2024-10-23', '2024-10-22', false],
  ])('knows whether a period that %s is cut', (_, startDate, endDate, end, cut) => {
    vi.useFakeTimers({ now: new Date(2024, 9, 22, 12) });
    expect(isCut({ startDate, endDate }, { start: '2024-10-05', end })).toBe(cut);
    vi.useRealTimers();
  });

  it('names days in the calendar of the language', () => {
    const time = Date.UTC(2024, 2, 19, 23);
    expect(chartDate(time, true)).toBe('۲۹ اسفند ۱۴۰۲');
    expect(formatChartDayMonth('2024-07-03')).toBe('13/4');
    setRuntimeLocale('en');
    expect(chartDate(time)).toBe('19 Mar');
    expect(formatChartDayMonth('2024-07-03')).toBe('3/7');
    // A year and the day behind it are no range of numbers.
    setRuntimeLocale('ar');
    expect(chartDateRange(time, time + DAY_MS)).toMatch(/2024\u200F — 20/);
    expect([Number.NaN, Number.POSITIVE_INFINITY].map((none) => chartDate(none))).toEqual([
      '—',
      '—',
    ]);
  });
});

it.each([
  ['1403/4/12', '12/4'],
  ['Week 12', 'Week 12'],
  ['Basketball', 'tball'],
])('shortens the label %s', (label, short) => {
  expect(formatChartDayMonth(label)).toBe(short);
});

it('shows the first label, the last one and some between', () => {
  expect([10, 11, 18, 19, 30, 33].map(chartXLabelStep)).toEqual([1, 2, 2, 4, 4, 5]);
  const shown = Array.from({ length: 12 }, (_, at) => at).filter((at) =>
    shouldShowChartXLabel(at, 12, 2),
  );
  expect(shown).toEqual([0, 2, 4, 6, 8, 10, 11]);
});

it('writes values so that they can be told apart', () => {
  expect([3599, 3000, -60, Number.NaN].map(fmtMin)).toEqual(['1:00', '50', '0', '—']);
  expect([1.5, 5 / 60].map(formatZoneHours)).toEqual(['1:30', '0:05']);
  expect(formatBarValue(9.4, 'km')).toBe('9.4');
  expect(formatBarValue(12.6, 'km')).toBe('13');
  expect(formatBarValue(3, 'number')).toBe('3.0');
  expect(formatBarValue(1499, 'kcal')).toBe('1.5k');
  expect(formatBarValue(0.85, 'intensity')).toBe('0.85');
  expect([1.06, 0.71, 0.35].map((tick) => formatAxisValue(tick, 'intensity'))).toEqual([
    '1.06',
    '0.71',
    '0.35',
  ]);
  expect([2.2, 1.5, 0.7].map((tick) => formatAxisValue(tick, 'km', 0.75))).toEqual([
    '2.2',
    '1.5',
    '0.7',
  ]);
  expect(formatAxisValue(134.4, 'number', 44.8)).toBe('134');
});
