import type { Range } from '#/design/kit/plot';
import { firstFrom } from './paths';

/**
 * The place of the value nearest to the one given, in an ascending list; of two equally near ones
 * the earlier. -1 for an empty list and for no number.
 */
export function nearestAt<Item>(
  items: readonly Item[],
  value: number,
  read: (item: Item) => number,
): number {
  if (!Number.isFinite(value)) return -1;
  const after = Math.min(firstFrom(items, value, read), items.length - 1);
  if (after < 1) return after;
  const [before, next] = [after - 1, after].map((at) => read(items[at] as Item)) as [
    number,
    number,
  ];
  // Several items may have the same value.
  return Math.abs(value - before) <= Math.abs(value - next)
    ? firstFrom(items, before, read)
    : after;
}

const itself = (value: number): number => value;

export const nearestChartSample = (times: readonly number[], time: number): number | undefined =>
  times[nearestAt(times, time, itself)];

/** For curves over durations, which are compared by their ratio. */
export function nearestCurveInterval(
  intervals: readonly number[],
  wanted: number,
): number | undefined {
  if (!Number.isFinite(wanted) || wanted < 0) return undefined;
  if (wanted === 0) return intervals[0] === 0 ? 0 : undefined;
  const after = firstFrom(intervals, wanted, itself);
  const [before, next] = [intervals[after - 1], intervals[after]];
  if (before === undefined || next === undefined || next === wanted) return next ?? before;
  const exponent = (interval: number) => Math.log(Math.max(1, interval));
  return exponent(wanted) - exponent(before) <= exponent(next) - exponent(wanted) ? before : next;
}

/** The mark nearest to a finger, the first of equally near ones; nothing beyond the reach. */
export function nearestMark<Mark extends { x: number; y: number }>(
  marks: Iterable<Mark>,
  x: number,
  y: number,
  reach = Number.POSITIVE_INFINITY,
): Mark | undefined {
  let nearest: Mark | undefined;
  let least = reach;
  for (const mark of marks) {
    const distance = Math.hypot(mark.x - x, mark.y - y);
    if (distance < least || (distance === least && !nearest)) {
      nearest = mark;
      least = distance;
    }
  }
  return nearest;
}

/** The times of a stretch at which some series has a point, in order. */
export function timesWithin(
  series: readonly { points: readonly { x: number }[] }[],
  [start, end]: Range,
): number[] {
  const times = new Set<number>();
  for (const { points } of series) {
    for (const { x } of points) if (x >= start && x <= end) times.add(x);
  }
  return [...times].sort((a, b) => a - b);
}
