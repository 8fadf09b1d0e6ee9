/*
 * Checks the sums behind the annual chart without drawing anything: projected fitness, actual
 * values, the selected week, the visible span and the phase widths. Small builders make weeks and
 * days that count from one start day, so the expected numbers can be worked out by hand.
 */
import { expect, it } from 'vitest';
import type { AtpWeek, CalendarDayExtra } from '#/backend/types';
import { chartTime, DAY_MS } from '#/charts/render/kit/days';
import { addDays } from '#/locale/serverDay';
import { readPlanWeek } from '../model/plan';
import { seasonDays } from '../season/weekLoad';
import {
  annualPerformanceWeeks,
  ctlDifference,
  phaseSegments,
  selectedWeek,
  spanOf,
} from './annualPerformanceWeeks';

const START = '2026-03-07';

/**
 * Weeks follow each other at seven days, and fields given by a test replace the defaults. A week
 * that `readPlanWeek` turns down would drop out and shift the indexes.
 */
const plan = (...weeks: Partial<AtpWeek>[]) =>
  weeks.flatMap(
    (week, at) => readPlanWeek({ id: at, start_day: addDays(START, at * 7), ...week }) ?? [],
  );

/** Every day with its fitness; the loads fall on the first ones. */
const days = (count: number, ...loads: (number | null)[]): CalendarDayExtra[] =>
  Array.from({ length: count }, (_, at) => ({
    day: addDays(START, at),
    today: { ctl: 60 + at },
    workouts: at < loads.length ? [{ id: at + 1, tss_actual: loads[at] }] : [],
  }));

it('goes on from the fitness that the server plans, and projects it otherwise', () => {
  const weeks = plan({ volume: 700 }, { volume: 700, ctl: 68 }, { volume: 0 });
  // 700 a week is 100 a day, so fitness moves from 60 towards 100: 100 - 40 · exp(-7/42) = 66.14.
  // The third week has no load and decays from the server's 68, not from a projected value.
  const [first, second, third] = annualPerformanceWeeks(weeks, new Map(), chartTime(START), 60);
  expect(first?.plannedCtl).toBeCloseTo(66.14, 2);
  expect([second?.plannedCtl, second?.plannedCtlProjected]).toEqual([68, false]);
  expect(third?.plannedCtl).toBeCloseTo(68 * Math.exp(-7 / 42), 5);
  const unknown = annualPerformanceWeeks(plan({ volume: 700 }), new Map(), chartTime(START));
  expect(unknown[0]).toMatchObject({ plannedCtl: null, plannedCtlProjected: false });
});

it('differs by as much as the whole numbers beside it', () => {
  expect(ctlDifference({ actualCtl: 62.4, plannedCtl: 64.6 })).toBe(-3);
  expect(ctlDifference({ actualCtl: null, plannedCtl: 64.6 })).toBeNull();
});

it('knows what was done only where every day so far is known', () => {
  const at = (today: number, known: CalendarDayExtra[]) => {
    const now = chartTime(addDays(START, today));
    const [week] = annualPerformanceWeeks(plan({ volume: 1 }), seasonDays(known), now);
    return [week?.actualTss, week?.actualCtl, week?.actualCtlDate, week?.incomplete];
  };
  // The unrated workout is skipped, 50 + 20 = 70, and the seventh day's fitness is 60 + 6.
  expect(at(6, days(7, 50, null, 20))).toEqual([70, 66, addDays(START, 6), false]);
  // Known days without workouts add up to 0, but a sole workout without a load leaves the sum
  // unknown.
  expect(at(2, days(3))).toEqual([0, 62, addDays(START, 2), true]);
  expect(at(2, days(3, null))).toEqual([null, 62, addDays(START, 2), true]);
  // The first day is missing, so two of three days are known and neither sum nor fitness counts.
  expect(at(2, days(3, 50).slice(1))).toEqual([null, null, addDays(START, 2), true]);
  expect(at(-1, [])).toEqual([null, null, null, false]);
});

it('selects the latest week that is over, and shows as many days as were chosen', () => {
  const weeks = annualPerformanceWeeks(
    plan({ period: 'base' }, { period: 'base' }, { details: { phase_key: 'b1' } }, {}),
    new Map(),
    chartTime(addDays(START, 16)),
  );
  // Day 16 lies in the third week, so the second is the latest that is over.
  expect(selectedWeek(weeks, null)).toBe(weeks[1]);
  expect(selectedWeek(weeks.slice(2), null)).toBe(weeks[2]);
  // Day 21 is three days from the fourth week's middle and four from the third's.
  expect(selectedWeek(weeks, weeks[3]?.start ?? 0)).toBe(weeks[3]);

  const [first, today] = [chartTime(START), chartTime(addDays(START, 9))];
  expect(spanOf(weeks, 30, today)).toEqual([first, today]);
  expect(spanOf(weeks, 30, first - DAY_MS)).toEqual([first, first]);
  // The merged base weeks cover days 0 to 13, of which 2 to 13 are seen; b1 keeps days 14 and 15.
  const segments = phaseSegments(weeks, [first + 2 * DAY_MS, first + 15 * DAY_MS]);
  expect(segments.map(({ phase, days: width }) => [phase, width])).toEqual([
    ['base', 12],
    ['b1', 2],
  ]);
});
