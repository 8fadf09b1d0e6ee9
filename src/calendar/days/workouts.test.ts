/*
 * Pins down what the calendar shows and offers for a workout: the recorder's sport, whether it can
 * start, its colour, its figures and its durations in words. The tables hold the cases where
 * sources compete, such as a name against an id or a result against a plan.
 */
import { beforeAll, expect, test } from 'vitest';
import type { WorkoutRecord } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import type { LocaleCode } from '#/locale/translate';
import { calendarReadableDuration } from './dayCopy';
import {
  calendarRecorderSport,
  calendarWorkoutSummary,
  canStartCalendarWorkout,
  getWorkoutColorSelect,
} from './workouts';

// The durations below are compared with translated words, so the texts have to be there first.
beforeAll(loadAllTexts);

const type = (english_name: string, name?: string) => ({ workout_type: { english_name, name } });

// The English name outweighs the other one: a "Swim" whose second name means running isn't
// recorded as a run. Id 1 alone means running, yet not beside the name "Treadmill Run". An unknown
// sport falls back to heart rate, and a rest day has no recorder.
test.each<[Partial<WorkoutRecord>, string | undefined]>([
  [type('Trail running'), 'running'],
  [type('Trail Run'), 'running'],
  [type('Road Running'), 'running'],
  [type('Track Running'), 'running'],
  [{ workout_type: { name: 'دوچرخه‌سواری' } }, 'cycling'],
  [type('Mountain Bike'), 'cycling'],
  [{ workout_type_id: 1 }, 'running'],
  [type('Swim', 'دو'), 'heartRate'],
  [{ workout_type: { id: 1, english_name: 'Treadmill Run' } }, 'heartRate'],
  [{}, 'heartRate'],
  [type('Day Off'), undefined],
])('%j is recorded as %s', (workout, sport) => {
  expect(calendarRecorderSport(workout)).toBe(sport);
});

test('steps let a workout start on any day, and nothing starts a rest day', () => {
  // The steps are a list inside the structure's own record; a single one is enough, even an empty
  // object.
  const structure = { structure: [{}] };
  expect(canStartCalendarWorkout({ structure }, false)).toBe(true);
  expect(canStartCalendarWorkout({ structure: { structure: [] } }, false)).toBe(false);
  expect(canStartCalendarWorkout({ ...type('Rest'), structure }, true)).toBe(false);
});

test('what an athlete created is not measured by its plan', () => {
  // Plan and result are equal, so a difference in colour can come from the creator flag alone. The
  // flag counts when it is 1, but not as the text "0".
  const met = { total_time: 60, total_time_planned: 60 };
  expect(getWorkoutColorSelect({ ...met, is_created_by_athlete: 1 })).toBe('#cccccc');
  expect(getWorkoutColorSelect({ ...met, is_created_by_athlete: '0' })).toBe('#81b65f');
});

const plan = { total_time_planned: '754', tss_planned: 40 };
// 754 seconds read 12:34 and 3725 read 1:02:05. A load of 0 is a known result and is shown, while
// an empty text lets the plan stand in. A duration of 0 also keeps the plan out but gets no figure
// itself.
test.each<[string, Partial<WorkoutRecord>, string[]]>([
  [
    'done',
    { ...plan, total_time: 3725, tss_actual: 0, distance: 12_345 },
    ['1:02:05', '0', '12.3 km'],
  ],
  ['planned', plan, ['12:34', '40']],
  ['empty texts', { ...plan, total_time: '', tss_actual: '' }, ['12:34', '40']],
  ['an empty recording', { ...plan, total_time: 0 }, ['40']],
  ['reported with a load', { ...plan, athlete_outcome: { load_method: 'rpe' } }, []],
  ['a rest day', { ...plan, workout_type_id: 7 }, []],
])('the figures of a workout: %s', (_, workout, values) => {
  expect(calendarWorkoutSummary(workout).map(({ value }) => value)).toEqual(values);
});

// Parts that are zero are dropped unless nothing would remain. Ninety minutes aren't turned into
// hours, and "1:5" stays as it is because its last part lacks a digit.
test.each<[string, LocaleCode, string]>([
  ['1:05:00', 'en', '1 h 5 min'],
  ['45:30', 'en', '45 min 30 sec'],
  ['90:00', 'fa', '90 دقیقه'],
  ['0:00', 'en', '0 sec'],
  ['1:5', 'en', '1:5'],
])('%s reads in %s as %s', (text, locale, words) => {
  expect(calendarReadableDuration(text, locale)).toBe(words);
});
