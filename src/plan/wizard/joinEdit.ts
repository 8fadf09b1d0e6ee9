import equal from 'fast-deep-equal';
import { createJoin } from '#/shell/requests/joinChanges';
import { computeTotals } from '../maths/phaseWeeks';
import { ofEachPhase, type PhaseWeeklyTss, phaseKeys } from '../model/phases';
import type { Season } from '../model/plan';
import { openPlan, showPlan } from './changes';
import { type Wizard, weeklyTSS } from './wizard';

const CHOICES = ['name', 'ctlTarget', 'trainingModel', 'recoveryCycle'] as const;
const DIVISION = ['startISO', 'endISO', 'phaseWeekCounts'] as const;
const LOADS = ['baseTSS', 'loadPercent', 'loadsFrom', 'ownSplit', 'scaledFor'] as const;

const pick = (wizard: Wizard, keys: readonly (keyof Wizard)[]): Partial<Wizard> =>
  Object.fromEntries(keys.map((key) => [key, wizard[key]]));

const sameDivision = (a: Wizard, b: Wizard): boolean => equal(pick(a, DIVISION), pick(b, DIVISION));

const loadsOf = (wizard: Wizard): number[] =>
  computeTotals(wizard.phaseWeekCounts, weeklyTSS(wizard)).allTSS;

/** The division, and the load of each week by its number: each may be somebody else's. */
const weeksOf = (wizard: Wizard) => ({ ...pick(wizard, DIVISION), ...loadsOf(wizard) });

/** Each week by its phase and its place there. */
const eachWeek = (loads: PhaseWeeklyTss): Record<string, number> =>
  Object.fromEntries(
    phaseKeys(loads).flatMap((key) => loads[key].map((tss, index) => [`${key} ${index}`, tss])),
  );

/**
 * An edit over the plan as it is now, for somebody else may have changed that meanwhile: what the edit left
 * alone is theirs. `clash` says that both divided the season anew, and that the edit's weeks stand.
 */
export function joinEdit(
  edit: Wizard,
  season: Season,
  join = createJoin(),
): { wizard: Wizard; clash: boolean } {
  const before = showPlan(edit);
  const now = openPlan(edit, season);
  const choices = join(pick(edit, CHOICES), pick(before, CHOICES), pick(now, CHOICES));
  const { step, viewing, changed } = edit;
  const joined = { ...now, step, viewing, changed, ...choices };
  if (!join.claim(weeksOf(edit), weeksOf(before), weeksOf(now)))
    return { wizard: joined, clash: false };
  if (!sameDivision(edit, before) || !sameDivision(now, before)) {
    const wizard = { ...joined, ...pick(edit, [...DIVISION, ...LOADS]) };
    // The weeks of the edit itself are there where an earlier save of it has arrived.
    const known = [before, edit].some((each) => equal(weeksOf(now), weeksOf(each)));
    return { wizard, clash: !known };
  }
  const loads = weeklyTSS(edit);
  const weeks = join(eachWeek(loads), eachWeek(weeklyTSS(before)), eachWeek(weeklyTSS(now)));
  const baseTSS = ofEachPhase(phaseKeys(loads), (key) =>
    loads[key].map((tss, index) => weeks[`${key} ${index}`] ?? tss),
  );
  return { wizard: { ...joined, baseTSS, loadsFrom: edit.loadsFrom }, clash: false };
}
