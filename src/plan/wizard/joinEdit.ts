import equal from 'fast-deep-equal';
import { computeTotals } from '../maths/phaseWeeks';
import { ofEachPhase, phaseKeys } from '../model/phases';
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

const sameWeeks = (a: Wizard, b: Wizard): boolean =>
  sameDivision(a, b) && equal(loadsOf(a), loadsOf(b));

/**
 * An edit over the plan as it is now, for somebody else may have changed that meanwhile: what the edit left
 * alone is theirs. `clash` says that both divided the season anew, and that the edit's weeks stand.
 */
export function joinEdit(edit: Wizard, season: Season): { wizard: Wizard; clash: boolean } {
  const before = showPlan(edit);
  const now = openPlan(edit, season);
  const own = CHOICES.filter((key) => edit[key] !== before[key]);
  const { step, viewing, changed } = edit;
  const joined = { ...now, step, viewing, changed, ...pick(edit, own) };
  if (sameWeeks(edit, before)) return { wizard: joined, clash: false };
  if (!sameDivision(edit, before) || !sameDivision(now, before)) {
    const wizard = { ...joined, ...pick(edit, [...DIVISION, ...LOADS]) };
    return { wizard, clash: !sameWeeks(now, before) };
  }
  const [loads, old, theirs] = [weeklyTSS(edit), weeklyTSS(before), weeklyTSS(now)];
  const baseTSS = ofEachPhase(phaseKeys(loads), (key) =>
    loads[key].map((tss, index) => (tss === old[key][index] ? (theirs[key][index] ?? tss) : tss)),
  );
  return { wizard: { ...joined, baseTSS, loadsFrom: edit.loadsFrom }, clash: false };
}
