import { expect, test } from 'vitest';
import type { WorkoutRecord } from '#/backend/types';
import { buildStructuredFitFileName, workoutFitFile } from './workoutFile';

test.each([
  ["Tempo Run 3x10'", 'tempo-run-3x10.fit'],
  ['--Intervals--', 'intervals.fit'],
  ['دوی آرام', 'workout-7.fit'],
  [null, 'workout-7.fit'],
])('the file of %j is called %s', (title, name) => {
  expect(buildStructuredFitFileName({ id: 7, title })).toBe(name);
});

const structure = { structure: [{}] } as WorkoutRecord['structure'];

test.each<[string, Partial<WorkoutRecord>, string | undefined]>([
  ['recorded', { fit_file: 'a.fit', structure }, '/download-fit'],
  [
    'planned run',
    { structure, workout_type: { id: '1' } },
    '/download-structured-fit?sport_type=RUNNING',
  ],
  [
    'planned swim',
    { structure, workout_type: { id: 3 } },
    '/download-structured-fit?sport_type=CYCLING',
  ],
  ['plain', { structure: { structure: [] } }, undefined],
  ['rest day', { fit_file: true, workout_type_id: 7 }, undefined],
])('a %s workout has its own file', (_, workout, path) => {
  const url = workoutFitFile({ id: 7, ...workout })?.url;
  expect(url?.replace(/^.*\/workout\/7/, '')).toBe(path);
});
