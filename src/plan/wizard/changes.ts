import type { AtpPhaseKey } from '#/backend/types';
import { clamp } from '#/platform/clamp';
import { mean } from '#/workout-model/numbers';
import {
  computeTotals,
  derivePhaseStateFromWeeks,
  distributePhaseWeekCounts,
  fillWeeklyTss,
  shareWeeks,
} from '../maths/phaseWeeks';
import { isRecoveryWeek } from '../maths/planWeeks';
import { eventDateISO, type SeasonEvent } from '../model/events';
import {
  DEFAULT_PHASE_COUNTS,
  ofEachPhase,
  type PhaseWeekCounts,
  type PhaseWeeklyTss,
  phaseKeys,
  TOTAL_WIZARD_STEPS,
} from '../model/phases';
import { planEndISO, planStartISO, type Season } from '../model/plan';
import { addDaysISO, latestISO } from '../model/planDays';
import {
  aRaceMetrics,
  aRaceOf,
  changeComingWeeks,
  loadsInOrder,
  phaseWeeksOver,
  requiredWeeks,
  scaled,
  type Wizard,
  weeklyTSS,
  weeksOver,
} from './wizard';

/** The steps that the rules know by name. */
const RACES = 1;
const MODEL = 3;
const REVIEW = 4;

const totalOf = (counts: PhaseWeekCounts): number => computeTotals(counts, {}).totalWeeks;

/** The choices that the height of the loads follows. */
const scalingKey = (wizard: Wizard): string => {
  const race = aRaceOf(wizard);
  const { ctlTarget, startISO, endISO, phaseWeekCounts } = wizard;
  return JSON.stringify([ctlTarget, startISO, endISO, race && eventDateISO(race), phaseWeekCounts]);
};

/** Brings the coming weeks to the load that the way to the A race asks for. */
function scaleLoads(wizard: Wizard): Wizard {
  const loads = weeklyTSS(wizard);
  const coming = loadsInOrder(wizard, loads).slice(weeksOver(wizard));
  const average = coming.length > 0 ? mean(coming) : 0;
  const wanted = aRaceMetrics(wizard)?.estimatedWeeklyTss ?? 0;
  const factor = wanted > 0 && average > 0 ? wanted / average : 1;
  return {
    ...wizard,
    baseTSS: factor === 1 ? loads : changeComingWeeks(wizard, loads, (tss) => scaled(tss, factor)),
    loadPercent: 100,
    loadsFrom: 'target',
    scaledFor: scalingKey(wizard),
  };
}

/** As many weeks as required, divided as they were: those that are over stay in their phases. */
function keepSplit(wizard: Wizard, required: number): PhaseWeekCounts {
  const { phaseWeekCounts } = wizard;
  const phases = phaseKeys(phaseWeekCounts);
  const over = phaseWeeksOver(wizard);
  const left = ofEachPhase(phases, (key) => phaseWeekCounts[key] - over[key]);
  const wanted = required - totalOf(over);
  // A season that ends before today has too many weeks that are over.
  if (wanted < 0) return shareWeeks(required, phaseWeekCounts);
  const last = phases.findLast((key) => phaseWeekCounts[key] > 0);
  if (!last) return shareWeeks(required, DEFAULT_PHASE_COUNTS);
  const weights = totalOf(left) > 0 ? left : { ...left, [last]: 1 };
  const shared = shareWeeks(wanted, weights);
  return ofEachPhase(phases, (key) => over[key] + shared[key]);
}

const RECOVERY_SHARE = 0.65;

/** Loads for all weeks of the phases: the first recovery that a phase gains is one, and later ones follow it. */
function loadsFor(counts: PhaseWeekCounts, { baseTSS, recoveryCycle }: Wizard): PhaseWeeklyTss {
  const phases = phaseKeys(counts);
  const firstRise = ofEachPhase(phases, (key) => Math.min(counts[key], recoveryCycle - 1));
  const risen = fillWeeklyTss(firstRise, baseTSS, recoveryCycle);
  const begun = ofEachPhase(phases, (key) => {
    const list = risen[key];
    const recovers =
      key !== 'taper' &&
      counts[key] >= recoveryCycle &&
      list.length === recoveryCycle - 1 &&
      isRecoveryWeek(key, list.length, recoveryCycle);
    return recovers ? [...list, Math.round((list.at(-1) ?? 0) * RECOVERY_SHARE)] : list;
  });
  return fillWeeklyTss(counts, begun, recoveryCycle);
}

/** Divides the weeks anew where a change of dates or races requires another number of them. */
function fitWeeks(before: Wizard, after: Wizard): Wizard {
  const required = requiredWeeks(after);
  const fits = required === totalOf(after.phaseWeekCounts);
  if (required === null || fits || required === requiredWeeks(before)) return after;
  const phaseWeekCounts = after.ownSplit
    ? keepSplit(after, required)
    : distributePhaseWeekCounts(required);
  const baseTSS = loadsFor(phaseWeekCounts, after);
  const fitted = { ...after, phaseWeekCounts, baseTSS };
  return after.step >= REVIEW ? scaleLoads(fitted) : fitted;
}

/** Takes over what a plan holds. */
export function openPlan(wizard: Wizard, season: Season): Wizard {
  const { plan, weeks } = season;
  const startISO = planStartISO(plan, weeks);
  const lastWeek = weeks.at(-1);
  const endISO = plan.end_week
    ? planEndISO(plan, weeks)
    : lastWeek
      ? addDaysISO(lastWeek.start_day, 7)
      : null;
  const phases = derivePhaseStateFromWeeks(weeks);
  const opened: Wizard = {
    ...wizard,
    step: 0,
    viewing: true,
    name: plan.name,
    startISO,
    endISO,
    ctlTarget: plan.ctl_constant ?? wizard.ctlTarget,
    trainingModel: plan.training_methodology || 'traditional',
    recoveryCycle: plan.recovery_cycle,
    ...(weeks.length > 0 && {
      phaseWeekCounts: phases.phaseWeekCounts,
      baseTSS: phases.weeklyTSS,
      loadPercent: 100,
      loadsFrom: 'plan',
      ownSplit: true,
    }),
    saved: { season, startISO, endISO, weeks: totalOf(phases.phaseWeekCounts) },
    changed: false,
  };
  const fitted = weeks.length > 0 ? opened : fitWeeks(wizard, opened);
  return noteRace({ ...fitted, scaledFor: scalingKey(fitted) });
}

const noteRace = (wizard: Wizard): Wizard =>
  wizard.saved && wizard.races
    ? { ...wizard, saved: { ...wizard.saved, raceId: aRaceOf(wizard)?.id ?? null } }
    : wizard;

/** What the plan's own view has saved. An edit under way keeps what it began with. */
export const takePlanChange = (wizard: Wizard, part: Partial<Season>): Wizard =>
  wizard.saved && wizard.viewing ? openPlan(wizard, { ...wizard.saved.season, ...part }) : wizard;

/** Back to the plan as it is; what was entered and not saved is gone. */
export const showPlan = (wizard: Wizard): Wizard =>
  wizard.saved ? openPlan(wizard, wizard.saved.season) : wizard;

export const editPlan = (wizard: Wizard): Wizard => ({ ...showPlan(wizard), viewing: false });

/** The plan is gone. What it held is where the next one begins, except its end and a start that is over. */
export const closePlan = (wizard: Wizard): Wizard =>
  fitWeeks(wizard, {
    ...wizard,
    step: 0,
    viewing: false,
    saved: null,
    startISO: latestISO(wizard.startISO, wizard.today),
    endISO: null,
    changed: false,
  });

/** Nothing of one athlete's season, races and fitness stays for another one. */
export const leaveAthlete = (wizard: Wizard): Wizard =>
  closePlan({ ...wizard, races: null, ctl: null, unmeasured: false, scaledFor: '' });

export function takeRaces(wizard: Wizard, races: SeasonEvent[]): Wizard {
  const next = { ...wizard, races };
  const isNews = wizard.races === null || (wizard.saved !== null && !wizard.changed);
  if (!isNews) return fitWeeks(wizard, next);
  // That a plan's races are known at last is no change of it.
  const scaledFor = wizard.scaledFor === scalingKey(wizard) ? scalingKey(next) : wizard.scaledFor;
  return fitWeeks(wizard, noteRace({ ...next, scaledFor }));
}

export function takeFitness(wizard: Wizard, measured: number | null): Wizard {
  const ctl = Math.round(measured ?? 0);
  if (ctl <= 0) return wizard.unmeasured ? wizard : { ...wizard, unmeasured: true };
  if (ctl === wizard.ctl) return wizard;
  // The first loads were made for a fitness that nobody had measured.
  const late = wizard.ctl === null && !wizard.saved && wizard.loadsFrom === 'target';
  if (!late) return { ...wizard, ctl };
  const next = { ...wizard, ctl, scaledFor: '' };
  return wizard.step >= REVIEW ? scaleLoads(next) : next;
}

/** What the user enters. */
const enter = (wizard: Wizard, entry: Partial<Wizard>): Wizard => ({
  ...wizard,
  ...entry,
  changed: true,
});

/** A race of the season was saved or deleted: what follows from that is a change of it. */
export const noteRaceChange = (wizard: Wizard): Wizard => enter(wizard, {});

export const setChoices = (
  wizard: Wizard,
  choices: Partial<Pick<Wizard, 'name' | 'ctlTarget' | 'trainingModel'>>,
): Wizard => enter(wizard, choices);

/** Nothing for dates between which there is no season. */
export function setDates(
  wizard: Wizard,
  dates: Partial<Pick<Wizard, 'startISO' | 'endISO'>>,
): Wizard | null {
  const next = enter(wizard, dates);
  if (next.endISO !== null && next.endISO <= next.startISO) return null;
  return fitWeeks(wizard, next);
}

/** A new season that begins today does so on the next day too, however long the wizard stays open. */
export function followDay(wizard: Wizard, today: string): Wizard {
  const { saved, startISO, endISO } = wizard;
  const follows = !saved && startISO === wizard.today && (endISO === null || endISO > today);
  // The race of the day before may have been the one that the season was divided for.
  return fitWeeks(wizard, { ...wizard, today, startISO: follows ? today : startISO });
}

const MOST_PHASE_WEEKS = 99;

export function setPhaseWeeks(wizard: Wizard, phase: AtpPhaseKey, weeks: number): Wizard {
  const count = clamp(Math.round(weeks), 0, MOST_PHASE_WEEKS);
  if (count === wizard.phaseWeekCounts[phase]) return wizard;
  const phaseWeekCounts = { ...wizard.phaseWeekCounts, [phase]: count };
  const baseTSS = loadsFor(phaseWeekCounts, wizard);
  return enter(wizard, { phaseWeekCounts, baseTSS, ownSplit: true });
}

const LEAST_WEEK_TSS = 100;

export function setWeekTSS(wizard: Wizard, phase: AtpPhaseKey, index: number, tss: number): Wizard {
  const loads = weeklyTSS(wizard);
  const list = loads[phase].with(index, Math.max(LEAST_WEEK_TSS, Math.round(tss)));
  return enter(wizard, {
    baseTSS: { ...loads, [phase]: list },
    loadPercent: 100,
    loadsFrom: 'hand',
  });
}

export const setLoadPercent = (wizard: Wizard, loadPercent: number): Wizard =>
  enter(wizard, { loadPercent, loadsFrom: 'hand' });

/** Lifts the former recovery weeks and lowers the new ones. */
export function setRecoveryCycle(wizard: Wizard, recoveryCycle: 3 | 4): Wizard {
  if (recoveryCycle === wizard.recoveryCycle) return wizard;
  const share = (phase: string, index: number, cycle: number) =>
    isRecoveryWeek(phase, index, cycle) ? RECOVERY_SHARE : 1;
  const baseTSS = changeComingWeeks(wizard, wizard.baseTSS, (tss, phase, index) =>
    phase === 'taper'
      ? tss
      : Math.round(
          (tss / share(phase, index, wizard.recoveryCycle)) * share(phase, index, recoveryCycle),
        ),
  );
  return enter(wizard, { recoveryCycle, baseTSS });
}

/** What keeps the wizard at its step. */
export function missingFor(wizard: Wizard): 'race' | 'weeks' | null {
  // A plan keeps its race also while the server can't say which ones there are.
  const isUnread = wizard.saved !== null && wizard.races === null;
  if (wizard.step === RACES && !aRaceOf(wizard) && !isUnread) return 'race';
  const required = requiredWeeks(wizard);
  const fits = required === null || required === totalOf(wizard.phaseWeekCounts);
  return wizard.step === MODEL && !fits ? 'weeks' : null;
}

export function stepOn(wizard: Wizard): Wizard {
  if (missingFor(wizard)) return wizard;
  const next = { ...wizard, step: Math.min(wizard.step + 1, TOTAL_WIZARD_STEPS - 1) };
  const scales = wizard.step === MODEL && wizard.scaledFor !== scalingKey(wizard);
  return scales ? scaleLoads(next) : next;
}

export const stepBack = (wizard: Wizard): Wizard => ({
  ...wizard,
  step: Math.max(wizard.step - 1, 0),
});
