/*
 * Checks the sums behind the program view on small plans of seven-day weeks counted from one fixed
 * first day. Plan weeks pass through the model's own reader, and the expected fitness is built by
 * feeding daily loads to the same step function that the projection uses, so these tests pin down
 * which days count, not the fitness formula.
 */
import { expect, it, test } from 'vitest';
import { addDays } from '#/locale/serverDay';
import { applyDailyCtl } from '../maths/fitness';
import { type PlanWeek, readPlanWeek } from '../model/plan';
import { newObjective } from '../objectives/objectives';
import { loadShares, loadVerdict } from './loadTexts';
import { programWeeks, weekOfDay } from './programWeeks';
import { projectRaceCtl } from './raceProjection';

const START = '2026-03-07';

/**
 * Week `at` carries 70 × (at + 1) TSS, which is 10, 20, 30 a day, so a wrongly placed day changes
 * the sum.
 */
const weeksOf = (...phases: (string | null)[]): PlanWeek[] =>
  phases.flatMap((phase_key, at) => {
    const start_day = addDays(START, at * 7);
    const details = { phase_key: phase_key as 'base', tss: 70 * (at + 1) };
    return readPlanWeek({ id: at + 1, start_day, details }) ?? [];
  });

/** Day by day, as the plan is meant. */
function fitnessAfter(loads: readonly number[]): number {
  // Rounds once at the end, as the projection does; rounding each day would drift from it.
  return Math.round(loads.reduce((ctl, load) => applyDailyCtl(ctl, load), 50));
}

// The race day's own load stays out: day 10 takes seven loads of 10 and three of 20. Day 21, right
// after the last week, still counts.
test.each([
  ['the morning that the plan begins', 0, fitnessAfter([])],
  ['the middle of the second week', 10, fitnessAfter([...Array(7).fill(10), 20, 20, 20])],
  ['the day after the plan', 21, fitnessAfter([10, 20, 30].flatMap((load) => Array(7).fill(load)))],
  ['a day before the plan', -1, null],
  ['a day long after it', 22, null],
])('projects the fitness for %s', (_, days, expected) => {
  const weeks = weeksOf('base', 'base', 'base');
  const raceDay = addDays(START, days);
  expect(projectRaceCtl({ ctlStart: 50, planStart: START, weeks, raceDay })).toBe(expected);
});

test('a week without a plan counts as one of rest', () => {
  const [first, , third] = weeksOf('base', 'base', 'base');
  // Leaves days 7 to 13 uncovered; they must lower the fitness with loads of 0.
  const weeks = [first, third].flatMap((week) => week ?? []);
  const raceDay = addDays(START, 15);
  const loads = [...Array(7).fill(10), ...Array(7).fill(0), 30];
  expect(projectRaceCtl({ ctlStart: 50, planStart: START, weeks, raceDay })).toBe(
    fitnessAfter(loads),
  );
});

it('marks the weeks of recovery by their place in the phase, and follows the days', () => {
  const season = (recovery_cycle: 3 | 4) =>
    programWeeks({
      plan: { recovery_cycle },
      weeks: weeksOf(null, 'base', 'base', 'base', 'b1', 'b1', 'b1', 'peak', 'taper'),
      today: START,
      planEnd: addDays(START, 63),
    });
  const recovery = (cycle: 3 | 4) =>
    season(cycle).flatMap((week) => (week.recovery ? week.number : []));
  // The unnamed first week counts towards base, making week 4 its fourth. The taper week recovers
  // under either cycle.
  expect(recovery(4)).toEqual([4, 9]);
  expect(recovery(3)).toEqual([3, 7, 9]);
  const shown = [-3, 0, 13, 14, 400].map((days) => weekOfDay(season(4), addDays(START, days)));
  expect(shown.map((week) => week?.number)).toEqual([1, 1, 2, 3, 9]);
});

it('gives a new objective the end of its week or phase, inside the plan', () => {
  const weeks = weeksOf('base', null, 'b1');
  const dueOf = (at: number, scope: 'week' | 'phase', planEnd: string) => {
    const week = weeks[at];
    return week && newObjective(scope, { week, weeks, planEnd }).due_date;
  };
  const planEnd = addDays(START, 16);
  expect(dueOf(0, 'week', planEnd)).toBe(addDays(START, 6));
  // The third week would run to day 20, so the plan's end on day 16 cuts it short.
  expect(dueOf(2, 'week', planEnd)).toBe(planEnd);
  expect(dueOf(0, 'phase', planEnd)).toBe(addDays(START, 13));
});

// A target of 0 without an actual load checks that the scale stays at least 1, as 0 / 0 would give
// NaN.
it.each([
  [{ target: 400, actual: 600 }, 'aboveTarget', { done: 2 / 3, excess: 1 / 3, target: 2 / 3 }],
  [{ target: 600, actual: 300 }, 'belowTarget', { done: 0.5, excess: 0, target: 1 }],
  [{ target: 400, actual: 399.6 }, 'onTarget', null],
  [{ target: 400, actual: 500, incomplete: true }, 'partialActual', null],
  [{ target: 400, future: true }, 'futureWeek', { done: 0, excess: 0, target: 1 }],
  [{ target: 0 }, '—', { done: 0, excess: 0, target: 0 }],
])('%j is told as %s', (load, verdict, shares) => {
  expect(loadVerdict(load)).toContain(verdict);
  if (shares) expect(loadShares(load)).toEqual(shares);
});
