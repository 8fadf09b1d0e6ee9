import { readDayNumber } from '#/locale/dayNumbers';
import { applyDailyCtl } from '../maths/fitness';
import { type PlanWeek, weekTss } from '../model/plan';

interface Projection {
  /** The fitness that the plan starts from. */
  ctlStart: number;
  planStart: string;
  /** In order of their days. */
  weeks: readonly PlanWeek[];
  raceDay: string;
}

/** The fitness that the plan gives on the morning of a race; null for one outside the plan. */
export function projectRaceCtl({ ctlStart, planStart, weeks, raceDay }: Projection): number | null {
  const first = readDayNumber(planStart) ?? Number.NaN;
  const race = readDayNumber(raceDay) ?? Number.NaN;
  const spans = weeks.map((week) => ({
    start: readDayNumber(week.start_day) ?? Number.NaN,
    load: weekTss(week) / 7,
  }));
  const lastStart = spans.at(-1)?.start ?? first;
  if (!(race >= first && race <= lastStart + 7)) return null;
  let ctl = ctlStart;
  let at = 0;
  for (let day = first; day < race; day += 1) {
    while (at < spans.length && (spans[at]?.start ?? 0) + 7 <= day) at += 1;
    const span = spans[at];
    ctl = applyDailyCtl(ctl, span && span.start <= day ? span.load : 0);
  }
  return Math.round(ctl);
}
