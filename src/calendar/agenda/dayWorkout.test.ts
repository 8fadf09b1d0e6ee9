import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { WorkoutRecord } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { dayWorkoutFacts } from './dayWorkout';

await loadAllTexts();
beforeEach(() => {
  setRuntimeLocale('en');
  vi.useFakeTimers({ now: new Date(2026, 4, 10, 12) });
});
afterEach(() => void vi.useRealTimers());

const quick = { method: 'quick', status: 'completed' } as const;
const planned = { total_time_planned: 5400 };

// 20 Ordibehesht 1405 is 10 May 2026.
test.each<[string, number, Partial<WorkoutRecord>, string]>([
  ['yesterday and open', 19, planned, 'pending, offered'],
  ['today and open', 20, planned, 'pending, offered'],
  ['tomorrow', 21, planned, 'future, offered'],
  ['ticked', 19, { ...planned, athlete_outcome: quick }, 'done, offered, ticked'],
  ['recorded', 19, { total_time: 3000 }, 'done'],
  ['reported with numbers', 19, { athlete_outcome: { ...quick, method: 'manual' } }, 'done'],
  [
    'said not to be done',
    19,
    { athlete_outcome: { method: 'quick', status: 'not_done' } },
    'missed, offered',
  ],
  ['a rest day', 19, { workout_type_id: 7 }, 'pending'],
])('a workout %s', (_, day, workout, expected) => {
  const facts = dayWorkoutFacts({ id: 1, ...workout }, { year: 1405, month: 2, day });
  const { calendarStatus, tickable, completionChecked } = facts;
  const said = [calendarStatus, tickable && 'offered', completionChecked && 'ticked'];
  expect(said.filter(Boolean).join(', ')).toBe(expected);
});

test('the figures of the plan stand in until a result is reported', () => {
  const metrics = (workout: Partial<WorkoutRecord>) =>
    dayWorkoutFacts({ id: 1, ...workout }, { year: 1405, month: 2, day: 1 }).metrics;
  const done = { total_time: 3900, tss_actual: '72.4', distance: 12345 };
  expect(metrics(done)).toEqual(['1:05:00', '72 Training load', '12.3 km']);
  expect(metrics({ ...planned, tss_actual: '' })).toEqual(['1:30:00']);
  expect(metrics({ ...planned, athlete_outcome: { load_method: 'rpe' } })).toEqual([]);
});

test('a reported result is compared with its plan', () => {
  const athlete_outcome = { ...quick, load_method: 'manual', duration_seconds: 2700 } as const;
  const workout = { id: 1, ...planned, tss_planned: '60', athlete_outcome };
  expect(dayWorkoutFacts(workout, { year: 1405, month: 2, day: 1 }).resultComparison).toEqual([
    'Planned: 90 min · 60 TSS',
    'Actual result: 45 min',
  ]);
});
