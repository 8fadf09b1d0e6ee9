import { clamp } from '#/platform/clamp';

export type Point = readonly [x: number, y: number];

/** The value's share of the most there can be; nothing for what is missing or makes no sense. */
export function fraction(value: unknown, max: number): number {
  const number = typeof value === 'string' ? Number(value) : value;
  const share = typeof number === 'number' && max > 0 ? number / max : 0;
  return Number.isFinite(share) ? share : 0;
}

export const clampedFraction = (value: unknown, max: number): number =>
  clamp(fraction(value, max), 0, 1);

export const isFiniteNumber = (value: unknown): value is number => Number.isFinite(value);

export type Range = readonly [low: number, high: number];

const NONE: Range = [Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY];

/** From the least to the greatest of the finite values, and at least over the range given. */
export function rangeOf(values: Iterable<unknown>, [low, high]: Range = NONE): Range {
  let least = low;
  let greatest = high;
  for (const value of values) {
    if (!isFiniteNumber(value)) continue;
    if (value < least) least = value;
    if (value > greatest) greatest = value;
  }
  return least > greatest ? [0, 1] : [least, greatest];
}

/** Brings values onto a stretch of the drawing. */
export function scale([low, high]: Range, from: number, to: number): (value: number) => number {
  const span = high - low || 1;
  return (value) => from + ((value - low) / span) * (to - from);
}

/** The place of item `at` when `count` of them are spread evenly over the range. */
export const spread = (at: number, count: number, from: number, to: number): number =>
  from + ((to - from) * at) / Math.max(1, count - 1);

/** A smooth curve through the points; nothing for fewer than two. */
export function catmullRom(points: readonly Point[], within = ' ', between = ', '): string {
  const [first] = points;
  if (!first || points.length < 2) return '';
  const parts = [`M ${first[0]}${within}${first[1]}`];
  let before = first;
  let start = first;
  for (let at = 1; at < points.length; at += 1) {
    const end = points[at] as Point;
    const after = points[at + 1] ?? end;
    const leaving = `${start[0] + (end[0] - before[0]) / 6}${within}${start[1] + (end[1] - before[1]) / 6}`;
    const arriving = `${end[0] - (after[0] - start[0]) / 6}${within}${end[1] - (after[1] - start[1]) / 6}`;
    parts.push(`C ${leaving}${between}${arriving}${between}${end[0]}${within}${end[1]}`);
    before = start;
    start = end;
  }
  return parts.join(' ');
}

export const straightPath = (points: readonly Point[]): string =>
  points.length < 2 ? '' : `M ${points.map(([x, y]) => `${x} ${y}`).join(' L ')}`;

/** The line's path, closed along the bottom of the plot. */
export function areaPath(line: string, points: readonly Point[], bottom: number): string {
  const [first] = points;
  const last = points.at(-1);
  return first && last && line ? `${line} L ${last[0]} ${bottom} L ${first[0]} ${bottom} Z` : '';
}
