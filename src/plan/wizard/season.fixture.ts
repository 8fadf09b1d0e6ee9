/*
 * Builds races, saved seasons and wizards for tests, and plays changes on them one after the
 * other. Dates are counted from today, so a test that needs fixed dates must set the clock first.
 * `editing` loads the races before it opens the plan, so that opening can note which race the plan
 * has.
 */
import { computeTotals } from '../maths/phaseWeeks';
import type { SeasonEvent } from '../model/events';
import { DEFAULT_PHASE_COUNTS, DEFAULT_PHASE_WEEKS, ofEachPhase, phaseKeys } from '../model/phases';
import { readSeason, type Season } from '../model/plan';
import { addDaysISO, todayISO } from '../model/planDays';
import { editPlan, openPlan, takeRaces } from './changes';
import { newWizard, type Wizard, weeklyTSS } from './wizard';

/**
 * `inDays` counts from today; a race is of priority 1 unless the test says otherwise.
 */
export const race = (id: number, inDays: number, priority = 1): SeasonEvent => ({
  id,
  name: `Race ${id}`,
  event_date: addDaysISO(todayISO(), inDays),
  atp_priority: priority,
});

/** A plan of 34 weeks, of which some are over, lowered by hand to three fifths of the usual loads. */
export function savedSeason(weeksOver: number, targetEventId: number | null = null): Season {
  // With 6 weeks over, the season starts 42 days before today.
  const start = addDaysISO(todayISO(), -weeksOver * 7);
  const loads = ofEachPhase(phaseKeys(DEFAULT_PHASE_WEEKS), (key) =>
    DEFAULT_PHASE_WEEKS[key].map((tss) => Math.round(tss * 0.6)),
  );
  // Flattens the phases in key order, which becomes the order of the weeks; ids and start days
  // below follow from it.
  const weeks = Object.entries(loads).flatMap(([phase_key, list]) =>
    list.map((tss) => ({ phase_key, tss })),
  );
  // A date without a time parses as midnight UTC, in milliseconds; the plan's fields take seconds.
  const seconds = (day: string) => Date.parse(day) / 1000;
  const total = Object.values(DEFAULT_PHASE_COUNTS).reduce((sum, count) => sum + count, 0);
  // The data goes through `readSeason`, with `details` as a JSON string, so tests get a season as
  // the app reads it. The end is the last day, not the day after: 34 weeks end 237 days after the
  // start.
  const season = readSeason({
    data: {
      atp: {
        id: 9,
        name: 'Autumn',
        start_week: seconds(start),
        end_week: seconds(addDaysISO(start, total * 7 - 1)),
        ctl_start: 45,
        ctl_constant: 80,
        weekly_avg_tss: 379,
        monitoring: { revision: 3, target_event_id: targetEventId },
      },
      weeks: weeks.map(({ phase_key, tss }, index) => ({
        id: index + 1,
        start_day: addDaysISO(start, index * 7),
        volume: tss,
        details: JSON.stringify({ phase_key, tss }),
      })),
    },
  });
  // Narrows the type and stops a test at once if the data can't be read.
  if (!season) throw new Error('No season');
  return season;
}

export const newSeason = (): Wizard => newWizard('New', todayISO());

/** What comes of one thing after the other. */
export const play = (wizard: Wizard, ...steps: ((wizard: Wizard) => Wizard)[]): Wizard =>
  steps.reduce((state, step) => step(state), wizard);

/**
 * Takes the races first and the wizard later, so that it fits as a step of `play`.
 */
export const withRaces =
  (...races: SeasonEvent[]) =>
  (wizard: Wizard) =>
    takeRaces(wizard, races);

/** The weeks of each phase. */
export const counts = ({ phaseWeekCounts }: Wizard) => Object.values(phaseWeekCounts);
/** The planned load of each week. */
export const loads = (wizard: Wizard) =>
  computeTotals(wizard.phaseWeekCounts, weeklyTSS(wizard)).allTSS;

/** The saved season, opened to be changed. */
export const editing = (weeksOver: number, target: number | null, ...races: SeasonEvent[]) =>
  play(
    newSeason(),
    withRaces(...races),
    (w) => openPlan(w, savedSeason(weeksOver, target)),
    editPlan,
  );
