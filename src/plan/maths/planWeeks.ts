import type { AtpPhaseKey, AtpWeek } from '#/backend/types';
import { serverDay } from '#/locale/serverDay';
import { type PhaseWeekCounts, phaseKeys } from '../model/phases';
import { weekPhase } from '../model/plan';
import { addDaysISO, todayISO } from '../model/planDays';

/** @param index The week's place in its phase, from 0. */
export function isRecoveryWeek(phaseKey: string, index: number, cycle = 4): boolean {
  if (phaseKey === 'taper') return true;
  return phaseKey !== 'peak' && (index + 1) % cycle === 0;
}

export function weekStartISOForPhaseWeek(
  phaseKey: AtpPhaseKey,
  index: number,
  counts: Readonly<Partial<PhaseWeekCounts>>,
  planStart: string,
): string {
  const phases = phaseKeys(counts);
  const weeksBefore = phases
    .slice(0, Math.max(phases.indexOf(phaseKey), 0))
    .reduce((sum, key) => sum + Math.max(counts[key] ?? 0, 0), 0);
  return addDaysISO(planStart, (weeksBefore + index) * 7);
}

/** The week that holds today; before the plan its first week, after it the last one. */
export function currentWeekIndex(weeks: readonly Pick<AtpWeek, 'start_day'>[]): number {
  const today = todayISO();
  const starts = weeks.map((week) => serverDay(week.start_day));
  const found = starts.findIndex((start) => start <= today && addDaysISO(start, 6) >= today);
  if (found >= 0) return found;
  return today < (starts[0] ?? '') ? 0 : Math.max(weeks.length - 1, 0);
}

interface CurrentPhaseInfo {
  phaseKey: string;
  /** From 1. */
  weekInPhase: number;
  phaseTotalWeeks: number;
  progressPct: number;
}

export function currentPhaseInfo(weeks: readonly AtpWeek[]): CurrentPhaseInfo | null {
  const current = weeks[currentWeekIndex(weeks)];
  if (!current) return null;
  const phaseKey = weekPhase(current);
  const ofPhase = weeks.filter((week) => weekPhase(week) === phaseKey);
  const weekInPhase = ofPhase.indexOf(current) + 1;
  const phaseTotalWeeks = ofPhase.length;
  return {
    phaseKey,
    weekInPhase,
    phaseTotalWeeks,
    progressPct: Math.round((weekInPhase / phaseTotalWeeks) * 100),
  };
}
