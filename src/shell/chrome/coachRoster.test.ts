import { expect, test } from 'vitest';
import type { Athlete } from '#/backend/types';
import {
  isCoachReplacementConfirmation,
  normalizeAthleteSearch,
  sortAthletesByWorkout,
} from './coachRoster';

test.each([
  ['علي', 'علی'],
  ['كريم', 'کریم'],
  ['حسینی\u200Cنژاد', 'حسینی نژاد'],
  ['مُحَمَّد', 'محمد'],
  ['  KIM \t lee ', 'kim lee'],
  ['ﻋﻠﻰ', 'على'],
  ['   ', ''],
])('%j is searched as %j', (written, searched) => {
  expect(normalizeAthleteSearch(written)).toBe(searched);
});

test.each([
  ['شما مربي داريد. تغيير مربي؟', true],
  ['error: coach_change_confirmation_required', true],
  ['مربی دارید', false],
  [422, false],
])('%j says that the athlete has a coach: %s', (message, expected) => {
  expect(isCoachReplacementConfirmation(message)).toBe(expected);
});

test('who trained last comes first, everybody else in the old order', () => {
  const athletes = [
    { id: 1 },
    { id: 2, last_workout_uploaded_at: '2025-03-01 09:00:00' },
    { id: 3, last_workout_uploaded_at: 'never' },
    { id: 4, last_workout_uploaded_at: '2025-03-01T10:00:00' },
    { id: 5, last_workout_uploaded_at: '2025-02-01 10:00:00' },
    { id: 6, last_workout_uploaded_at: 1735689600 },
  ] as unknown as Athlete[];
  expect(sortAthletesByWorkout(athletes).map(({ id }) => id)).toEqual([4, 2, 5, 1, 3, 6]);
  expect(athletes[0]?.id).toBe(1);
});
