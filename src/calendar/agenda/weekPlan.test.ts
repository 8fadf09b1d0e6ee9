/*
 * Checks a calendar week's target and load against annual plan weeks that may begin on another
 * day. The first table varies the plan weeks and looks at the target alone; the second keeps one
 * plan, worth 500, and varies the days that were trained.
 */
import { expect, test } from 'vitest';
import type { AtpWeek, CalendarDayExtra, WorkoutRecord } from '#/backend/types';
import { gregorianToDayNumber } from '#/locale/dayNumbers';
import { calendarWeekPlanProgress } from './weekPlan';

/** Saturday 2 May 2026. */
const saturday = gregorianToDayNumber({ year: 2026, month: 5, day: 2 });
const plan = (start_day: string, load: Partial<AtpWeek>) => ({ id: 1, start_day, ...load });
/**
 * 700 over seven days is 100 a day. Monday to Friday fall into the calendar's week, which makes
 * 500.
 */
const monday = [plan('2026-05-04', { volume: 700 })];

/**
 * Any day of the week will do, here the Tuesday. Today lies before the Saturday, so no day's
 * workouts are asked for.
 */
const target = (weeks: AtpWeek[]) =>
  calendarWeekPlanProgress(saturday + 3, weeks, () => ({}), saturday - 1)?.target;

// The plan week from 27 April gives 10 a day and reaches into this one with Saturday and Sunday:
// 500 + 20 = 520.
test.each<[string, AtpWeek[], number | undefined]>([
  ['five days of one plan week', monday, 500],
  ['two plan weeks', [...monday, plan('2026-04-27', { volume: 70 })], 520],
  ['the first of two that claim a day', [...monday, plan('2026-05-04', { volume: 7 })], 500],
  ['the load of the details', [plan('2026-05-02', { details: '{"tss":350}', volume: 420 })], 350],
  ['the volume where they say nothing', [plan('2026-05-02', { details: '{', volume: 420 })], 420],
  ['no plan', [], undefined],
  ['no date', [plan('soon', { volume: 70 })], undefined],
])('a week’s target is that of %s', (_, weeks, expected) => {
  expect(target(weeks)).toBe(expected);
});

const workout = (data: Partial<WorkoutRecord>): CalendarDayExtra => ({
  workouts: [{ id: 1, ...data }],
});
/**
 * The load is a string here and still has to count as a number.
 */
const run = workout({ tss_actual: '630' });

// Today is the Sunday, so two days are read. 630 of 500 is 126 percent, and 700 is 140.
test.each<[string, (CalendarDayExtra | undefined)[], number | null, number | null]>([
  ['more than planned', [run, {}], 630, 126],
  ['one workout on two days', [run, run], 630, 126],
  [
    'a result that was typed in',
    [run, workout({ id: 2, athlete_outcome: { method: 'manual', tss_actual: 70 } })],
    700,
    140,
  ],
  ['a plan that is still open', [run, workout({ id: 2, total_time_planned: 60 })], 630, 126],
  ['a rest day', [{}, workout({ workout_type_id: 7, tss_actual: 50 })], 0, 0],
  [
    'a workout without its load',
    [run, workout({ id: 2, tss_actual: '', total_time: 60 })],
    null,
    null,
  ],
  ['a day that is not loaded', [run, undefined], null, null],
])('the load of a week with %s', (_, days, actual, percent) => {
  const extraOf = (day: number) => days[day - saturday];
  const progress = calendarWeekPlanProgress(saturday, monday, extraOf, saturday + 1);
  expect(progress).toEqual({ target: 500, actual, percent });
});
