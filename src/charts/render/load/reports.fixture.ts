/*
 * Makes up a load report from a weekly plan and a few waves, without random numbers, so the same
 * arguments give the same report. Each day's stress moves two running averages, which are carried
 * on unrounded; rounding happens only when the rows are written.
 */
import { addDays, phoneDay } from '#/locale/serverDay';
import type { PmcReport } from './report';

/** By weekday from Saturday: rest, intervals, an easy ride and so on to the long one. */
const WEEK = [
  { stress: 130, hours: 3.1, intensity: 0.68 },
  { stress: 0, hours: 0, intensity: 0 },
  { stress: 68, hours: 1.1, intensity: 0.82 },
  { stress: 42, hours: 0.9, intensity: 0.66 },
  { stress: 88, hours: 1.3, intensity: 0.87 },
  { stress: 36, hours: 0.8, intensity: 0.64 },
  { stress: 62, hours: 1.2, intensity: 0.74 },
];

const round = (value: number, digits = 1): number => Number(value.toFixed(digits));

/** An athlete's load over the days up to the last one: seasons, easy weeks and a missed day at times. */
export function trainingReport(count: number, last = phoneDay()): PmcReport {
  // Both averages change inside the callback below, so each day builds on the one before and the
  // days must be made in order.
  let ctl = 42;
  let atl = 45;
  const days = Array.from({ length: count }, (_, at) => {
    const plan = WEEK[at % 7] as (typeof WEEK)[number];
    const season = 1 + 0.35 * Math.sin(at / 58);
    // The last 7 of every 28 days are easy, at 55% of the load.
    const easy = at % 28 >= 21 ? 0.55 : 1;
    // Days 11, 34, 57 and so on have no load at all, which leaves them without intensity and
    // without a workout.
    const missed = at % 23 === 11 ? 0 : 1;
    const share = season * easy * missed * (1 + 0.18 * Math.sin(at * 1.7));
    const tss = plan.stress * share;
    // Each average moves part of the way to the day's stress. On the first day, with a stress of
    // 130, this one goes from 42 by 88 / 42 to about 44.1, and the faster one from 45 by 85 / 7 to
    // about 57.1.
    ctl += (tss - ctl) / 42;
    atl += (tss - atl) / 7;
    // The last index is count - 1, so its offset is 0 and the report ends on `last` itself.
    return { date: addDays(last, at - count + 1), tss, ctl, atl, hours: plan.hours * share, plan };
  });
  return {
    pmc: days.map(({ date, tss, ctl, atl, plan }) => ({
      calculation_date: date,
      ctl: round(ctl),
      atl: round(atl),
      tsb: round(ctl - atl),
      tss_actual: round(tss),
      if_actual: tss > 0 ? round(plan.intensity, 2) : null,
    })),
    workout_summery: days
      .filter(({ tss }) => tss > 0)
      .map(({ date, tss, hours, plan }) => ({
        workout_day: date,
        tss_actual: round(tss),
        tss_planned: plan.stress,
        distance: Math.round(hours * 28_500),
        distance_planned: Math.round(plan.hours * 28_000),
        total_time: Math.round(hours * 3600),
        total_time_planned: Math.round(plan.hours * 3600),
        calories: Math.round(hours * 620),
        if_actual: plan.intensity,
        total_ascent: Math.round(hours * 310),
        total_descent: Math.round(hours * 305),
        work: Math.round(hours * 2_480_000),
      })),
  };
}
