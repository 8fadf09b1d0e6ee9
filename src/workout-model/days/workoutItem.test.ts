import { beforeAll, expect, test } from 'vitest';
import type { WorkoutRecord } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { type LocaleCode, setRuntimeLocale } from '#/locale/translate';
import { toXeltoWorkoutItem } from './workoutItem';

beforeAll(loadAllTexts);

const item = (workout: Partial<WorkoutRecord>, locale: LocaleCode = 'en') => {
  setRuntimeLocale(locale);
  return toXeltoWorkoutItem({ id: 7, ...workout });
};

test.each<[string, Partial<WorkoutRecord>, string[], boolean]>([
  [
    'a done one',
    { total_time: 9000, tss_actual: '80.4', distance: 12_345 },
    ['2:30:00', '80 TSS', '12.35 km'],
    true,
  ],
  ['a planned one', { total_time_planned: 2700, tss_planned: 40 }, ['0:45:00', '40 TSS'], false],
  ['an empty recording', { total_time: 0, total_time_planned: 2700 }, ['0:00:00'], false],
  [
    'one that the athlete reported',
    {
      total_time_planned: 3600,
      tss_planned: 37,
      athlete_outcome: {
        status: 'partial',
        duration_seconds: 3300,
        distance_meters: 20_000,
        tss_actual: 45,
      },
    },
    ['0:55:00', '45 TSS', '20.00 km'],
    true,
  ],
  ['a ticked one', { is_completed: true }, [], true],
  ['one that a number ticks', { is_completed: 1 }, [], true],
])('the figures of %s', (_, workout, metrics, done) => {
  expect(item(workout)).toMatchObject({ id: '7', metrics, done });
});

test('sports have names in each language, also as titles', () => {
  const workout = { title: 'Run', workout_type: { name: 'Bike', english_name: 'Bike' } };
  expect(item(workout, 'fa')).toMatchObject({ title: 'دویدن', sport: 'دوچرخه‌سواری' });
  expect(item(workout, 'ar')).toMatchObject({ title: 'الجري', sport: 'ركوب الدراجات' });
  expect(item(workout)).toMatchObject({ title: 'Run', sport: 'Bike', workoutType: 'Bike' });
  expect(item({ ...workout, title: null }).title).toBe('Bike');
  expect(item({ ...workout, title: '' }).title).toBe('');
  expect(item({ distance: 1000 }, 'fa').metrics).toEqual(['1.00 کیلومتر']);
});

test('only a plan with steps has a preview', () => {
  expect(item({ structure: { structure: [] } }).structurePreview).toBeNull();
  expect(item({ structure: { structure: [{ steps: [{}] }] } }).structurePreview).not.toBeNull();
});
