import equal from 'fast-deep-equal';
import type { AtpPhaseKey } from '#/backend/types';
import {
  type ARaceCtlMetrics,
  computeARaceCtlMetrics,
  projectCtlFromWeeklySeries,
  resolveRequiredPlanWeeks,
} from '../maths/fitness';
import { buildPhasesPayload, computeTotals, phasesInTurn } from '../maths/phaseWeeks';
import { eventDateISO, getFirstAPriorityEvent, type SeasonEvent } from '../model/events';
import {
  ATP_PRIORITY_A,
  DEFAULT_PHASE_COUNTS,
  DEFAULT_PHASE_WEEKS,
  ofEachPhase,
  type PhaseWeekCounts,
  type PhaseWeeklyTss,
  phaseKeys,
} from '../model/phases';
import { type Season, weekPhase } from '../model/plan';
import { addDaysISO, daysBetweenISO, latestISO } from '../model/planDays';

/** The plan that an athlete has, and what of it an edit compares with. */
interface SavedPlan {
  season: Season;
  startISO: string;
  endISO: string | null;
  weeks: number;
  /** The A race that counted when its races were read; undefined until then. */
  raceId?: number | null;
}

/** All that the wizard holds of a season, whether it is new or changes a plan. */
export interface Wizard {
  /** The day that all of it is reckoned by; `followDay` brings the next one. */
  today: string;
  step: number;
  /** The plan is looked at, and its season isn't being changed. */
  viewing: boolean;
  name: string;
  startISO: string;
  /** Where the user ends the season; without that it ends with its weeks. */
  endISO: string | null;
  ctlTarget: number;
  trainingModel: string;
  recoveryCycle: 3 | 4;
  phaseWeekCounts: PhaseWeekCounts;
  /** The weeks were divided by hand, or come from a plan. */
  ownSplit: boolean;
  /** Loads at a factor of 100 %. Of a list that is longer than its phase only the beginning counts. */
  baseTSS: PhaseWeeklyTss;
  loadPercent: number;
  /** What gave the loads their height. */
  loadsFrom: 'target' | 'plan' | 'hand';
  /** The choices that the loads were last scaled for. */
  scaledFor: string;
  /** The races from the season's start to its end, or within a year; null until they are read. */
  races: SeasonEvent[] | null;
  /** The athlete's fitness today, as far as it is known. */
  ctl: number | null;
  /** The server has none of the athlete's, rather than that it wasn't asked yet or didn't answer. */
  unmeasured: boolean;
  saved: SavedPlan | null;
  /** Something was entered that isn't saved. */
  changed: boolean;
}

export const newWizard = (name: string, today: string): Wizard => ({
  today,
  step: 0,
  viewing: false,
  name,
  startISO: today,
  endISO: null,
  ctlTarget: 110,
  trainingModel: 'traditional',
  recoveryCycle: 4,
  phaseWeekCounts: { ...DEFAULT_PHASE_COUNTS },
  ownSplit: false,
  baseTSS: DEFAULT_PHASE_WEEKS,
  loadPercent: 100,
  loadsFrom: 'target',
  scaledFor: '',
  races: null,
  ctl: null,
  unmeasured: false,
  saved: null,
  changed: false,
});

const USUAL_CTL = 65;

export const ctlBase = ({ ctl, saved }: Wizard): number =>
  ctl ?? (saved?.season.plan.ctl_start || USUAL_CTL);

/** The fitness that a season began with stays while its first day does. */
export function startingCtl(wizard: Wizard): number {
  const { saved, startISO } = wizard;
  const stored = saved?.startISO === startISO ? saved.season.plan.ctl_start : null;
  return stored ?? ctlBase(wizard);
}

/** Whether nothing says how fit the athlete is: a plan built so has the usual fitness as well. */
const isCtlAssumed = (wizard: Wizard): boolean =>
  wizard.ctl === null &&
  (wizard.unmeasured ? ctlBase(wizard) === USUAL_CTL : !wizard.saved?.season.plan.ctl_start);

/** Races count until the picked end of the season, or for a year. */
export const lastRaceISO = ({ startISO, endISO, today }: Wizard): string =>
  endISO ?? addDaysISO(latestISO(startISO, today), 365);

/** From where races are read: a plan shows its past ones as well. */
export const firstRaceISO = ({ startISO, saved, today }: Wizard): string =>
  saved ? startISO : latestISO(startISO, today);

const seasonRaces = (wizard: Wizard): SeasonEvent[] =>
  (wizard.races ?? []).filter((race) => {
    const date = eventDateISO(race);
    return date >= wizard.startISO && date <= lastRaceISO(wizard);
  });

export const comingRaces = (wizard: Wizard): SeasonEvent[] =>
  seasonRaces(wizard).filter((race) => eventDateISO(race) >= wizard.today);

/** The race that the season builds towards: the one its plan names, else the first to come. */
export function aRaceOf(wizard: Wizard): SeasonEvent | null {
  const coming = getFirstAPriorityEvent(comingRaces(wizard));
  if (!wizard.saved) return coming;
  const { target_event_id } = wizard.saved.season.plan.monitoring;
  const races = seasonRaces(wizard);
  const target = races.find(
    (race) => race.id === target_event_id && race.atp_priority === ATP_PRIORITY_A,
  );
  return target ?? coming ?? getFirstAPriorityEvent(races);
}

/** How many weeks the phases must have; null while neither an end nor a race says so. */
export function requiredWeeks(wizard: Wizard): number | null {
  const { saved, startISO, endISO } = wizard;
  // A plan whose dates nobody touched has the right number, however its end was counted.
  if (saved?.weeks && startISO === saved.startISO && endISO === saved.endISO) return saved.weeks;
  const race = aRaceOf(wizard);
  return resolveRequiredPlanWeeks(startISO, endISO, race && eventDateISO(race));
}

/**
 * The phase of each week. A plan that isn't divided anew keeps the order of its weeks, also where a
 * phase comes back later.
 */
export function phaseOfWeeks({ saved, phaseWeekCounts }: Wizard): AtpPhaseKey[] {
  const inTurn = phasesInTurn(phaseWeekCounts);
  const own = (saved?.season.weeks ?? []).map((week) => weekPhase(week) as AtpPhaseKey);
  return equal([...own].sort(), [...inTurn].sort()) ? own : inTurn;
}

/** The load of each week, in the order of the season. */
export const loadsInOrder = (wizard: Wizard, loads: PhaseWeeklyTss): number[] =>
  buildPhasesPayload(phaseOfWeeks(wizard), loads).flatMap(({ weeks }) => weeks);

/** How many weeks of a plan are over. What was planned for them stays as it was. */
export const weeksOver = ({ saved, startISO, today }: Wizard): number =>
  saved ? Math.max(0, Math.floor(daysBetweenISO(startISO, today) / 7)) : 0;

/** How many weeks of each phase are over. */
export function phaseWeeksOver(wizard: Wizard): PhaseWeekCounts {
  const over = phaseOfWeeks(wizard).slice(0, weeksOver(wizard));
  return ofEachPhase(
    phaseKeys(wizard.phaseWeekCounts),
    (key) => over.filter((each) => each === key).length,
  );
}

/** The loads, changed from the first week on that isn't over. */
export function changeComingWeeks(
  wizard: Wizard,
  loads: PhaseWeeklyTss,
  change: (tss: number, phase: keyof PhaseWeeklyTss, index: number) => number,
): PhaseWeeklyTss {
  const over = phaseWeeksOver(wizard);
  return ofEachPhase(phaseKeys(loads), (key) =>
    loads[key].map((tss, index) => (index < over[key] ? tss : change(tss, key, index))),
  );
}

const LEAST_SCALED_TSS = 100;

export const scaled = (tss: number, factor: number): number =>
  Math.max(LEAST_SCALED_TSS, Math.round(tss * factor));

/** The loads as they are shown and sent. */
export const weeklyTSS = (wizard: Wizard): PhaseWeeklyTss =>
  wizard.loadPercent === 100
    ? wizard.baseTSS
    : changeComingWeeks(wizard, wizard.baseTSS, (tss) => scaled(tss, wizard.loadPercent / 100));

/** What the way to the A race asks for; null without one, and once it is over. */
export function aRaceMetrics(wizard: Wizard): ARaceCtlMetrics | null {
  const race = aRaceOf(wizard);
  const aRaceDateISO = race && eventDateISO(race);
  const { ctlTarget, startISO, today } = wizard;
  if (!aRaceDateISO || aRaceDateISO < today) return null;
  return computeARaceCtlMetrics({
    ctlBase: ctlBase(wizard),
    ctlTarget,
    planStartISO: startISO,
    aRaceDateISO,
    today,
  });
}

/** Where a season ends that has no picked end. */
export const seasonEndISO = ({ endISO, startISO, phaseWeekCounts }: Wizard): string => {
  const { totalWeeks } = computeTotals(phaseWeekCounts, {});
  return endISO ?? (totalWeeks > 0 ? addDaysISO(startISO, totalWeeks * 7) : '');
};

/** All that the steps show besides what was entered. */
export function seasonFigures(wizard: Wizard) {
  const loads = weeklyTSS(wizard);
  const totals = computeTotals(wizard.phaseWeekCounts, loads);
  const allTSS = loadsInOrder(wizard, loads);
  const base = ctlBase(wizard);
  const metrics = aRaceMetrics(wizard);
  const required = requiredWeeks(wizard);
  return {
    ...totals,
    allTSS,
    weeklyTSS: loads,
    ctlBase: base,
    ctlAssumed: isCtlAssumed(wizard),
    aRace: aRaceOf(wizard),
    weeksToARace: metrics?.weeksToARace ?? null,
    rampPerWeek: metrics?.ctlRampPerWeek ?? 0,
    estimatedWeeklyTss: metrics?.estimatedWeeklyTss ?? 0,
    requiredWeeks: required,
    weeksMatch: required === null || required === totals.totalWeeks,
    /** As the plan tells it: from its first day to the morning of the A race, or to the season's end. */
    projectedCtl: projectCtlFromWeeklySeries(
      startingCtl(wizard),
      allTSS,
      metrics ? daysBetweenISO(wizard.startISO, metrics.aRaceDateISO) : undefined,
    ),
  };
}

export type SeasonFigures = ReturnType<typeof seasonFigures>;
