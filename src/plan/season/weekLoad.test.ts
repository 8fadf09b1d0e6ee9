import { expect, it } from 'vitest';
import type { CalendarDayExtra, WorkoutRecord } from '#/backend/types';
import { seasonDays, summarizeWeek } from './weekLoad';

let lastId = 0;
const workout = (fields: Partial<WorkoutRecord>): WorkoutRecord => ({ id: ++lastId, ...fields });
const day = (date: string, ...workouts: Partial<WorkoutRecord>[]): CalendarDayExtra => ({
  day: `${date}T00:00:00`,
  workouts: workouts.map(workout),
});

const week = { start_day: '2026-05-02', volume: 0, details: '{"tss": 450}' };

it('sums up what was done in a week until today, and counts what lacks its load', () => {
  const twice = { id: 900, tss_actual: 40 };
  const days = [
    day('2026-05-01', { tss_actual: 1000 }),
    day('2026-05-02', { tss_actual: '60.5' }, twice, { tss_actual: 0, total_time: 60 }),
    day('2026-05-03', twice, { total_time: 1800 }, { distance: 5, tss_actual: '' }, {}),
    day('2026-05-04', { workout_type: { id: 7 }, tss_actual: 500 }),
    day(
      '2026-05-06',
      { athlete_outcome: { method: 'manual', tss_actual: 20 } },
      { athlete_outcome: { method: 'manual', duration_seconds: 600 } },
    ),
    day('2026-05-07', { tss_actual: 3000 }),
  ];
  const until = (today: string, planEnd?: string) => {
    const { actual, missingActual, end } = summarizeWeek(week, seasonDays(days), today, planEnd);
    return [actual, missingActual, end];
  };
  expect(until('2026-05-06')).toEqual([120.5, 3, '2026-05-08']);
  expect(until('2026-05-20', '2026-05-05')).toEqual([100.5, 2, '2026-05-05']);
  expect(summarizeWeek(week, seasonDays(days), '2026-05-01')).toMatchObject({
    actual: 0,
    missingActual: 0,
    future: true,
    target: 450,
  });
});
