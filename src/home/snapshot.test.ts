/*
 * Checks how answers with gaps or nesting become a home, when its workouts are taken as a whole or
 * picked by date, and who is welcomed instead.
 */
import { expect, test } from 'vitest';
import type { AthleteHomeSnapshot } from '#/backend/types';
import { addDays } from '#/locale/serverDay';
import { readHomeSnapshot, shouldShowHomeWelcome, workoutsOfDay } from './snapshot';

test('an answer with holes becomes lists of records', () => {
  const home = readHomeSnapshot({
    data: {
      workouts: [null, { id: 1 }],
      events: 'none',
      trend_daily: null,
      devices: { cycling: [null] },
      readiness: 'good',
    } as unknown as AthleteHomeSnapshot,
  });
  expect(home).toMatchObject({
    workouts: [{ id: 1 }],
    events: [],
    trend_daily: [],
    devices: { cycling: [], recovery: [] },
    readiness: undefined,
  });
  expect(readHomeSnapshot({})).toBeUndefined();
});

// In the first, `data` holds no home, so the outer record must be kept; in the second the inner
// one is the home.
test.each<[string, object]>([
  ['with the sport in a record of its own', { workouts: [{ id: 1 }], data: { sport_type: 'Run' } }],
  ['that lies one level deeper', { status: 'success', data: { workouts: [{ id: 1 }] } }],
])('reads a home %s', (_, data) => {
  expect(readHomeSnapshot({ data })).toMatchObject({ workouts: [{ id: 1 }] });
});

test('only a fresh answer of today says itself which workouts are of today', () => {
  const today = '2026-03-20';
  const yesterday = addDays(today, -1);
  const home = readHomeSnapshot({
    data: {
      workouts: [
        { id: 1, workout_day: yesterday },
        { id: 2, workout_day: `${today} 00:00` },
      ],
    },
  });
  if (!home) throw new Error('no home');
  const ids = (of: typeof home) => workoutsOfDay(of, today).map(({ id }) => id);
  // Workout 1 is dated yesterday, yet a fresh home of today is taken at its word. A copy, or a
  // home of another day, goes by dates, where `2026-03-20 00:00` counts as 2026-03-20.
  expect(ids({ ...home, day: today })).toEqual([1, 2]);
  expect(ids({ ...home, day: today, isCopy: true })).toEqual([2]);
  expect(ids({ ...home, day: yesterday })).toEqual([2]);
});

// It takes an explicit false to be welcomed; a missing flag isn't enough. A missing list counts as
// empty.
test.each([
  [{ has_training_history: false, workouts: [] }, true],
  [{ has_training_history: false }, true],
  [{ has_training_history: false, workouts: [{ id: 1 }] }, false],
  [{ workouts: [] }, false],
  [undefined, false],
])('%j is welcomed: %s', (home, welcomed) => {
  expect(shouldShowHomeWelcome(home)).toBe(welcomed);
});
