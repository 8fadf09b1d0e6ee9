import type { AtpPhaseKey } from '#/backend/types';
import { MISSING } from '#/locale/digits';
import { computeTotals } from '../../maths/phaseWeeks';
import { phaseKeys, phaseOf } from '../../model/phases';
import type { SeasonFigures, Wizard } from '../wizard';

export type ChangeWizard = (change: (wizard: Wizard) => Wizard) => void;

/** A step draws the season, and changes it by the rules in `changes`. */
export interface StepProps {
  wizard: Wizard;
  figures: SeasonFigures;
  change: ChangeWizard;
}

/** There is none once the A race is over. */
export const shownRamp = ({ aRace, weeksToARace, rampPerWeek }: SeasonFigures): string => {
  if (aRace && weeksToARace === null) return MISSING;
  return rampPerWeek === 0 ? '0' : rampPerWeek.toFixed(1);
};

export const signed = (value: number): string => (value >= 0 ? `+${value}` : String(value));

/** The phases that a step lists: also those of the plan that the app doesn't know. */
export const seasonPhases = ({ phaseWeekCounts }: Wizard) =>
  phaseKeys(phaseWeekCounts).map((key) => phaseOf(key));

/** The load of one phase alone. */
export const phaseTotals = (wizard: Wizard, { weeklyTSS }: SeasonFigures, key: AtpPhaseKey) =>
  computeTotals({ [key]: wizard.phaseWeekCounts[key] }, weeklyTSS);
