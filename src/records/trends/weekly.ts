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

type Order = (a: PeakTrendPoint, b: PeakTrendPoint) => number;

/** Best first; of equal ones the earlier. */
const bestFirst = (lowerIsBetter: boolean): Order => {
  const sign = lowerIsBetter ? 1 : -1;
  return (a, b) => sign * (a.y - b.y) || a.x - b.x || a.recordId - b.recordId;
};

function bestOfEach<Key>(
  points: Iterable<PeakTrendPoint>,
  keyOf: (point: PeakTrendPoint) => Key,
  order: Order,
): Map<Key, PeakTrendPoint> {
  const bests = new Map<Key, PeakTrendPoint>();
  for (const point of points) {
    const key = keyOf(point);
    const best = bests.get(key);
    if (!best || order(point, best) < 0) bests.set(key, point);
  }
  return bests;
}

/** A workout counts once; so does a record without one. */
const bestOfWorkouts = (points: readonly PeakTrendPoint[], order: Order) =>
  bestOfEach(
    points.filter(({ y }) => y > 0 && Number.isFinite(y)),
    ({ workoutId, recordId }) => workoutId ?? `record-${recordId}`,
    order,
  ).values();

/** The best of each workout in their order. */
export function rankPeakWorkouts(
  points: readonly PeakTrendPoint[],
  lowerIsBetter = false,
): PeakTrendPoint[] {
  const order = bestFirst(lowerIsBetter);
  return [...bestOfWorkouts(points, order)].sort(order);
}

/** The best of each week, by the time at which the week begins. */
export function weeklyPeakWinners(
  points: readonly PeakTrendPoint[],
  lowerIsBetter = false,
): Map<number, PeakTrendPoint> {
  const order = bestFirst(lowerIsBetter);
  return bestOfEach(bestOfWorkouts(points, order), ({ x }) => weekStart(x), order);
}

/** All that is said of an athlete. */
export function summarizePeakRow(points: readonly PeakTrendPoint[], lowerIsBetter = false) {
  const winners = weeklyPeakWinners(points, lowerIsBetter);
  const weekly = [...winners.values()].sort((a, b) => a.x - b.x);
  const [best] = rankPeakWorkouts(weekly, lowerIsBetter);
  const [first] = weekly;
  const latest = weekly.at(-1);
  const change =
    first && latest && first !== latest ? ((latest.y - first.y) / first.y) * 100 : undefined;
  return { best, winners, weekly, latest, change };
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
