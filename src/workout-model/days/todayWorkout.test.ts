import { expect, test } from 'vitest';
import type { WorkoutRecord } from '#/backend/types';
import { isWorkoutDone, todayWorkoutMetrics } from './todayWorkout';

const planned = { total_time_planned: 3600, distance_planned: '30000', tss_planned: 55 };

test.each<[string, object, [boolean, number | null, number | null, number | null]]>([
  ['a plan', planned, [false, 3600, 30_000, 55]],
  ['a load of 0', { ...planned, tss_actual: 0 }, [true, null, null, 0]],
  ['a recording', { ...planned, total_time: 1800, tss_actual: '20' }, [true, 1800, null, 20]],
  [
    'a result typed by hand',
    {
      ...planned,
      total_time: null,
      athlete_outcome: { load_method: 'rpe', duration_seconds: 2400, tss_actual: 31 },
    },
    [true, 2400, null, 31],
  ],
])('%s', (_, workout, [recorded, duration, distance, load]) => {
  expect(todayWorkoutMetrics(workout)).toEqual({ recorded, duration, distance, load });
});

test.each<[Partial<WorkoutRecord>, boolean]>([
  [{ total_time: 60 }, true],
  [{ total_time: 60, athlete_outcome: { status: 'not_done' } }, false],
  [{ is_completed: '1' }, true],
  [{ is_completed: true, workout_type_id: 7, workout_type: { id: 7 } }, false],
  [{ athlete_outcome: { method: 'linked_activity', status: 'completed' } }, false],
  [planned, false],
])('%j is done: %s', (workout, done) => {
  expect(isWorkoutDone(workout)).toBe(done);
});
