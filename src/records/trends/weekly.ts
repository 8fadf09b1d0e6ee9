import { DAY_MS } from '#/charts/render/kit/days';
import { isFiniteNumber } from '#/design/kit/plot';
import type { PeakTrendPoint } from './points';

export const WEEK_MS = 7 * DAY_MS;

/** 5 January 1970. */
const FIRST_MONDAY = 4 * DAY_MS;

/** The Monday that a time's week begins with. */
export function weekStart(time: number): number {
  const into = (time - FIRST_MONDAY) % WEEK_MS;
  return time - (into < 0 ? into + WEEK_MS : into);
}

/** Best first, one for each workout; of equal ones the earlier. */
export function rankPeakWorkouts(
  points: readonly PeakTrendPoint[],
  lowerIsBetter = false,
): PeakTrendPoint[] {
  const sign = lowerIsBetter ? 1 : -1;
  const workouts = new Set<number | string>();
  return points
    .filter(({ y }) => y > 0 && Number.isFinite(y))
    .sort((a, b) => sign * (a.y - b.y) || a.x - b.x || a.recordId - b.recordId)
    .filter(({ workoutId, recordId }) => {
      const before = workouts.size;
      return workouts.add(workoutId ?? `record-${recordId}`).size > before;
    });
}

function winnersOf(ranked: readonly PeakTrendPoint[]): Map<number, PeakTrendPoint> {
  const winners = new Map<number, PeakTrendPoint>();
  for (const point of ranked) {
    const week = weekStart(point.x);
    if (!winners.has(week)) winners.set(week, point);
  }
  return winners;
}

/** The best of each week, by the time at which the week begins. */
export const weeklyPeakWinners = (
  points: readonly PeakTrendPoint[],
  lowerIsBetter = false,
): Map<number, PeakTrendPoint> => winnersOf(rankPeakWorkouts(points, lowerIsBetter));

/** What is said of an athlete: all of it from one ranking. */
export function summarizePeakRow(points: readonly PeakTrendPoint[], lowerIsBetter = false) {
  const ranked = rankPeakWorkouts(points, lowerIsBetter);
  const winners = winnersOf(ranked);
  const weekly = [...winners.values()].sort((a, b) => a.x - b.x);
  const [first] = weekly;
  const latest = weekly.at(-1);
  const change =
    first && latest && first !== latest ? ((latest.y - first.y) / first.y) * 100 : undefined;
  return { best: ranked[0], winners, weekly, latest, change };
}

/** The middle of a group and where its middle half begins and ends; nothing for fewer than two. */
export function cohortQuartiles(values: readonly unknown[]) {
  const sorted = values.filter(isFiniteNumber).sort((a, b) => a - b);
  if (sorted.length < 2) return undefined;
  const at = (share: number) => {
    const place = (sorted.length - 1) * share;
    const [below = 0, above = below] = sorted.slice(Math.floor(place));
    return below + (above - below) * (place % 1);
  };
  return { low: at(0.25), median: at(0.5), high: at(0.75) };
}
