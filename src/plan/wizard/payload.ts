/*
 * Turns the wizard's state into the request from which the server builds a plan, taking stored
 * values of an opened plan where the edit gives no reason to replace them.
 */
import type { AtpBuildPayload, Id } from '#/backend/types';
import { buildPhasesPayload, computeTotals } from '../maths/phaseWeeks';
import {
  aRaceMetrics,
  aRaceOf,
  phaseOfWeeks,
  requiredWeeks,
  seasonEndISO,
  startingCtl,
  type Wizard,
  weeklyTSS,
} from './wizard';

/** The plan's own target stays while that race does, and so does the choice of none. */
function targetEventId(wizard: Wizard): number | null | undefined {
  // Unread races leave the stored id as it is. If none is stored, a race equal to the one noted at
  // opening isn't a new choice, so none stays.
  const { saved, races } = wizard;
  const race = aRaceOf(wizard)?.id ?? null;
  if (!saved) return race;
  const stored = saved.season.plan.monitoring.target_event_id;
  const untouched = races === null || (!stored && race === saved.raceId);
  return untouched ? stored : race;
}

function averageTss(wizard: Wizard): number {
  const { saved, loadsFrom, phaseWeekCounts } = wizard;
  const { avgTSS, totalWeeks } = computeTotals(phaseWeekCounts, weeklyTSS(wizard));
  // The stored average counts only while loads aren't derived from the target and the weeks fit.
  // Without a saved plan `Number(undefined)` is NaN, which falls through to the estimate.
  const sameWeeks = loadsFrom !== 'target' && requiredWeeks(wizard) === totalWeeks;
  const stored = sameWeeks ? Number(saved?.season.plan.weekly_avg_tss) : 0;
  return stored || aRaceMetrics(wizard)?.estimatedWeeklyTss || avgTSS;
}

/** The season as the server builds a plan of it. */
export const buildPayload = (wizard: Wizard, userId: Id): AtpBuildPayload => ({
  user_id: userId,
  name: wizard.name,
  start_date: wizard.startISO,
  end_date: seasonEndISO(wizard),
  ctl_start: startingCtl(wizard),
  ctl_target: wizard.ctlTarget,
  training_methodology: wizard.trainingModel,
  weekly_avg_tss: averageTss(wizard),
  phases: buildPhasesPayload(phaseOfWeeks(wizard), weeklyTSS(wizard)),
  recovery_cycle: wizard.recoveryCycle,
  target_event_id: targetEventId(wizard),
});
