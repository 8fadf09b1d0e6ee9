import type { AtpPhase, AtpPhaseKey, AtpWeek } from '#/backend/types';
import {
  ATP_PHASES,
  DEFAULT_PHASE_COUNTS,
  DEFAULT_PHASE_WEEKS,
  ofEachPhase,
  type PhaseWeekCounts,
  type PhaseWeeklyTss,
  phaseKeys,
  phaseOf,
} from '../model/phases';
import { groupWeeksByPhase, weekTss } from '../model/plan';

interface PhaseWeekState {
  phaseWeekCounts: PhaseWeekCounts;
  weeklyTSS: PhaseWeeklyTss;
}

type Counts = Readonly<Partial<PhaseWeekCounts>>;
type Lists = Readonly<Partial<PhaseWeeklyTss>>;

const countOf = (counts: Counts, key: AtpPhaseKey): number => Math.max(counts[key] ?? 0, 0);

/** A phase of a plan may have any name, also one that every object answers to. */
const listOf = (lists: Lists, key: AtpPhaseKey): readonly number[] | undefined =>
  Object.hasOwn(lists, key) ? lists[key] : undefined;

const usualWeeks = (key: AtpPhaseKey): readonly number[] => listOf(DEFAULT_PHASE_WEEKS, key) ?? [];

/** Shares weeks out by weight, the last of them to those who miss most of one. */
export function shareWeeks(weeks: number, weights: Counts): PhaseWeekCounts {
  const keys = phaseKeys(weights);
  const sum = keys.reduce((total, key) => total + countOf(weights, key), 0) || 1;
  const shares = ofEachPhase(keys, (key) => (countOf(weights, key) / sum) * weeks);
  const counts = ofEachPhase(keys, (key) => Math.floor(shares[key]));
  const missing = weeks - keys.reduce((total, key) => total + counts[key], 0);
  const byRemainder = [...keys].sort((a, b) => (shares[b] % 1) - (shares[a] % 1));
  for (const key of byRemainder.slice(0, missing)) counts[key] += 1;
  return counts;
}

/** Every phase gets a week before the others are shared out. */
export function distributePhaseWeekCounts(
  weeks: number,
  weights: Counts = DEFAULT_PHASE_COUNTS,
): PhaseWeekCounts {
  const places = phaseKeys(weights);
  const extra = weeks - places.length;
  if (extra <= 0) return ofEachPhase(places, (key) => (places.indexOf(key) < weeks ? 1 : 0));
  const shared = shareWeeks(extra, weights);
  return ofEachPhase(places, (key) => 1 + shared[key]);
}

/**
 * Lists at least as long as their phases. Missing weeks go on as those before them did: with a rise
 * and a recovery, once there is a whole cycle of them.
 */
export const fillWeeklyTss = (counts: Counts, weekly: Lists, cycle = 4): PhaseWeeklyTss =>
  ofEachPhase(phaseKeys(counts), (key) => {
    const list = [...(listOf(weekly, key) ?? usualWeeks(key))];
    while (list.length < countOf(counts, key)) {
      const next = list.at(list.length >= cycle ? -cycle : -1);
      list.push(next ?? usualWeeks(key)[0] ?? 0);
    }
    return list;
  });

interface PlanTotals {
  totalWeeks: number;
  totalTSS: number;
  avgTSS: number;
  /** Phase by phase. */
  allTSS: number[];
}

export function computeTotals(counts: Counts, weekly: Lists): PlanTotals {
  const keys = phaseKeys(counts);
  const allTSS = keys.flatMap((key) => (listOf(weekly, key) ?? []).slice(0, countOf(counts, key)));
  const totalTSS = allTSS.reduce((sum, tss) => sum + tss, 0);
  return {
    totalWeeks: keys.reduce((sum, key) => sum + countOf(counts, key), 0),
    totalTSS,
    avgTSS: allTSS.length > 0 ? Math.round(totalTSS / allTSS.length) : 0,
    allTSS,
  };
}

/** The phase of each week, where the phases follow each other and none comes back. */
export const phasesInTurn = (counts: Counts): AtpPhaseKey[] =>
  phaseKeys(counts).flatMap((key) => Array<AtpPhaseKey>(countOf(counts, key)).fill(key));

/**
 * The weeks as a plan is built of them: a phase that comes back later stands there once more.
 * @param phases The phase of each week.
 */
export function buildPhasesPayload(phases: readonly AtpPhaseKey[], weekly: Lists): AtpPhase[] {
  const places = new Map<AtpPhaseKey, number>();
  const built: AtpPhase[] = [];
  for (const key of phases) {
    const place = places.get(key) ?? 0;
    places.set(key, place + 1);
    if (built.at(-1)?.key !== key) built.push({ ...phaseOf(key), weeks: [] });
    built.at(-1)?.weeks.push((listOf(weekly, key) ?? usualWeeks(key))[place] ?? 0);
  }
  return built;
}

/** The phases that a plan lacks stand where they usually do. */
function withUsualPhases(found: Iterable<string>): AtpPhaseKey[] {
  const order = [...found] as AtpPhaseKey[];
  let place = 0;
  for (const { key } of ATP_PHASES) {
    if (!order.includes(key)) order.splice(place, 0, key);
    place = order.indexOf(key) + 1;
  }
  return order;
}

/** What the wizard opens a saved plan with. */
export function derivePhaseStateFromWeeks(weeks: readonly AtpWeek[]): PhaseWeekState {
  const groups = groupWeeksByPhase(weeks);
  const phases = withUsualPhases(groups.keys());
  const weeklyTSS = ofEachPhase(phases, (key) => (groups.get(key) ?? []).map(weekTss));
  return { phaseWeekCounts: ofEachPhase(phases, (key) => weeklyTSS[key].length), weeklyTSS };
}
