import type { AtpPhaseKey, AtpWeek } from '#/backend/types';
import { serverDay } from '#/locale/serverDay';
import { weekPhase } from '../model/plan';
import { addDaysISO, todayISO } from '../model/planDays';

/** @param index The week's place in its phase, from 0. */
export function isRecoveryWeek(phaseKey: string, index: number, cycle = 4): boolean {
  if (phaseKey === 'taper') return true;
  return phaseKey !== 'peak' && (index + 1) % cycle === 0;
}

/**
 * The first day of a phase's week.
 * @param index The week's place in its phase, from 0.
 * @param phases The phase of each week of the plan.
 * @param saved The weeks that the server has made from that start: theirs may begin on other days.
 */
export function weekStartISOForPhaseWeek(
  phaseKey: AtpPhaseKey,
  index: number,
  phases: readonly AtpPhaseKey[],
  planStart: string,
  saved: readonly Pick<AtpWeek, 'start_day'>[] = [],
): string {
  const weeks = phases.flatMap((key, week) => (key === phaseKey ? week : []));
  const week = weeks[index] ?? phases.length;
  const last = Math.min(week, saved.length - 1);
  const start = serverDay(saved[last]?.start_day);
  return start ? addDaysISO(start, (week - last) * 7) : addDaysISO(planStart, week * 7);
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
