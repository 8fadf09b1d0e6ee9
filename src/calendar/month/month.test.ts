import { renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import type { WorkoutRecord } from '#/backend/types';
import { type LocaleCode, setRuntimeLocale } from '#/locale/translate';
import { buildDayMap } from '../days/dayMap';
import { buildStripDays } from './buildStripDays';
import { calendarDisclosureTarget } from './disclosureDrag';
import { monthAround, monthCells } from './monthCells';
import { useMissingMonths } from './useMissingMonths';
import { swipeWay, weekTravel } from './weekSwipe';

afterEach(() => setRuntimeLocale('fa'));

const workouts = [{ id: 1, total_time_planned: 3600 }] as WorkoutRecord[];
/** 1 to 30 Mehr 1403, which is 22 September to 21 October 2024, with a workout on each day. */
const mehr = buildDayMap(
  Array.from({ length: 30 }, (_, at) => ({
    year: 1403,
    month: 7,
    day: at + 1,
    extra: { workouts },
  })),
);
const today = { year: 1403, month: 7, dat: 10 };

test.each<[LocaleCode, number, number, string, string]>([
  // Day 1 is a Sunday.
  ['fa', 35, 1, '1403/7/1', '1403/7/30'],
  // October: day 1 is a Tuesday, and the last ten days lie in a month that isn't loaded.
  ['en', 35, 3, '1403/7/10', '1403/7/30'],
])('the month in %s stands in whole weeks', (locale, cells, blanks, first, last) => {
  const days = monthCells({
    ...monthAround('1403/7/12', today, locale),
    dayByKey: mehr,
    today,
    locale,
  });
  const active = days.filter(({ muted }) => !muted);
  expect([days.length, days.findIndex(({ day }) => day === 1)]).toEqual([cells, blanks]);
  expect([active[0]?.key, active.at(-1)?.key]).toEqual([first, last]);
  expect(days.find((day) => day.today)?.key).toBe('1403/7/10');
  expect(days.find(({ key }) => key === '1403/7/11')?.workouts).toEqual(['planned']);
});

test('a week counts in the days of the language', () => {
  const week = () =>
    buildStripDays({ year: 1403, month: 7, day: 10 }, mehr, '1403/7/9', today).map(
      ({ weekday, day, selected, missed, upcoming }) =>
        [weekday, day, selected && 'selected', missed && 'missed', upcoming && 'upcoming']
          .filter(Boolean)
          .join(' '),
    );
  expect(week().slice(1, 4)).toEqual([
    'یکشنبه 8 missed',
    'دوشنبه 9 selected missed',
    'سه‌شنبه 10 upcoming',
  ]);
  setRuntimeLocale('en');
  expect(week().slice(1, 4)).toEqual(['Sun 29 missed', 'Mon 30 selected missed', 'Tue 1 upcoming']);
});

test('a month that fails to load is asked for again when something changed', async () => {
  const months = [
    { year: 1403, month: 7 },
    { year: 1403, month: 8 },
  ];
  const ensure = vi.fn().mockRejectedValue(new Error('offline'));
  const { rerender } = renderHook(
    ({ days, open }) =>
      useMissingMonths([...months], days, open ? (month) => ensure(month) : undefined),
    { initialProps: { days: mehr, open: false } },
  );
  expect(ensure).not.toHaveBeenCalled();
  rerender({ days: mehr, open: true });
  await Promise.resolve();
  rerender({ days: mehr, open: true });
  expect(ensure.mock.calls).toEqual([[{ year: 1403, month: 8 }]]);
  rerender({ days: new Map(mehr), open: true });
  expect(ensure).toHaveBeenCalledTimes(2);
});

test.each([
  [false, 30, 0, false, true],
  [false, 20, 0, false, false],
  [false, 10, 0.4, false, true],
  [false, 8, 0.9, false, false],
  [false, -90, -1, false, false],
  [true, -30, 0, false, false],
  [true, 90, 1, false, true],
  [true, -90, -1, true, true],
])('open %j, pulled by %i at %d', (open, dy, vy, cancelled, target) => {
  expect(calendarDisclosureTarget(open, dy, vy, cancelled)).toBe(target);
});

test.each([
  [60, 0, 1],
  [-60, 0, -1],
  [40, 0, 0],
  [20, 0.5, 1],
  [-20, -0.5, -1],
  [10, 2, 0],
])('a swipe by %i of 300 points at %d', (dx, vx, way) => {
  expect(swipeWay(dx, vx, 300)).toBe(way);
});

test('the week never jumps under the finger', () => {
  const places = Array.from({ length: 400 }, (_, dx) => weekTravel(dx, 300));
  const steps = places.slice(1).map((place, at) => place - (places[at] ?? 0));
  expect(Math.min(...steps)).toBeGreaterThanOrEqual(0);
  expect(Math.max(...steps)).toBeCloseTo(1);
  expect(weekTravel(-400, 300)).toBe(-(places.at(-1) ?? 0));
});
