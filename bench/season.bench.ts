/*
 * Measures what the work on a 34-week plan costs, as a share of the time that JSON.parse takes for
 * the season's days. One text of days is built first, then read into days and weeks that all the
 * timed functions share. The last figure comes from the browser instead and has its own
 * comparison.
 */
import { chartTime } from '#/charts/render/kit/days';
import { addDays } from '#/locale/serverDay';
import { solveWeeklyTssForCtlTarget } from '#/plan/maths/fitness';
import { readSeason } from '#/plan/model/plan';
import { annualPerformanceWeeks } from '#/plan/monitor/annualPerformanceWeeks';
import { programWeeks } from '#/plan/program/programWeeks';
import { projectRaceCtl } from '#/plan/program/raceProjection';
import { seasonDays } from '#/plan/season/weekLoad';
import { browserCosts } from './browserCosts';
import { type Figure, fastest } from './figure';
import { readMonth } from './monthAnswer';

const START = '2026-01-03';
const WEEKS = 34;

/** The calendar of a whole season, as the server sends it. */
function seasonText(): string {
  // The recorded month is repeated until 238 days are filled, and each copy gets its own date, so
  // no two entries share a day.
  const month = readMonth();
  return JSON.stringify(
    Array.from({ length: WEEKS * 7 }, (_, at) => ({
      ...month[at % month.length],
      day: addDays(START, at),
    })),
  );
}

export async function bench(): Promise<Figure[]> {
  const text = seasonText();
  const days = seasonDays(JSON.parse(text));
  const season = readSeason({
    data: {
      atp: { id: 1 },
      weeks: Array.from({ length: WEEKS }, (_, at) => ({
        id: at + 1,
        start_day: addDays(START, at * 7),
        volume: 400 + at,
        details: { phase_key: 'base' },
      })),
    },
  });
  // Without weeks the timed functions would have nothing to work on, and their ratios would mean
  // little.
  if (!season) throw new Error('The season is gone');
  const { plan, weeks } = season;
  // The plan covers days 0 to 237, so this is the first day after its last week. As it also serves
  // as today, all 34 weeks lie in the past.
  const planEnd = addDays(START, WEEKS * 7);
  const today = planEnd;

  const parse = fastest(() => JSON.parse(text));
  // The parse time above is measured once and divides each result: work of 2 ms against a parse of
  // 40 ms gives 0.05.
  const against = (name: string, work: () => unknown, aim: string): Figure => ({
    name: `${name}, against JSON.parse of the season's days`,
    aim: `at most ${aim}`,
    ratio: fastest(work) / parse,
  });
  return [
    against(
      'the fitness on race day',
      () => projectRaceCtl({ ctlStart: 50, planStart: START, weeks, raceDay: planEnd }),
      '0.05',
    ),
    against(
      'what came of 34 weeks',
      () => programWeeks({ plan, weeks, days, today, planEnd }),
      '0.05',
    ),
    against(
      'the weeks of the annual chart',
      () => annualPerformanceWeeks(weeks, days, chartTime(today), 50),
      '0.2',
    ),
    against(
      'the weekly load for a fitness in 52 weeks',
      () => solveWeeklyTssForCtlTarget(50, 110, 52),
      '0.1',
    ),
    {
      name: 'frames while the dial of the fitness target is turned, against moving one plain view',
      ratio: browserCosts().dial.ratio,
      aim: 'at most 2',
    },
  ];
}
