import { isFiniteNumber, type Range, rangeOf } from '#/design/kit/plot';
import { roomyTicks, thirds, trainingLoadAxis } from '../kit/ticks';
import type { PeriodicSeries } from '../load/points';

/** The y values that the sides of a chart stand for, from the bottom to the top. */
export interface PeriodicAxes {
  left?: Range;
  right?: Range;
  /** Where the right side counts training load, which has ticks of its own. */
  loadTicks?: readonly number[];
}

function* valuesOf(series: readonly PeriodicSeries[]) {
  for (const { points } of series) for (const { y } of points) yield y;
}

/** Of the series that are shown; a side without any has no values. */
export function periodicAxes(series: readonly PeriodicSeries[], tssAxis = false): PeriodicAxes {
  const [left, right] = (['left', 'right'] as const).map((side) =>
    series.filter(({ axis }) => axis === side),
  ) as [PeriodicSeries[], PeriodicSeries[]];
  const [low, high] = rangeOf(valuesOf(left), [0, 0]);
  const load =
    right.length > 0 && (tssAxis || right.some(({ key }) => key === 'tss_actual'))
      ? trainingLoadAxis(valuesOf(right))
      : undefined;
  return {
    // At least 1 high, so that tiny values aren't blown up.
    left: left.length > 0 ? [low, Math.max(high, low + 1)] : undefined,
    right: right.length > 0 ? [0, load?.max ?? rangeOf(valuesOf(right), [0, 1])[1]] : undefined,
    loadTicks: load?.ticks,
  };
}

/** The values that are written at the sides of a plot of this height. */
export const sideTicks = ({ left, right, loadTicks }: PeriodicAxes, height: number) => ({
  left: left ? thirds(left) : [],
  right: right ? (loadTicks ? roomyTicks(loadTicks, height) : thirds(right)) : [],
});

/** Whole numbers, and two decimals where they matter. */
export const shortNumber = (value: number): string =>
  String(Number(value.toFixed(Math.abs(value) < 10 ? 2 : 0)));

/** One width for all bars: most of the shortest time between two, in a plot that shows `seen`. */
export function barWidth(times: Iterable<number>, [start, end]: Range, plotWidth: number): number {
  let shortest = Number.POSITIVE_INFINITY;
  let before = Number.NEGATIVE_INFINITY;
  for (const time of [...times].sort((a, b) => a - b)) {
    if (time > before) shortest = Math.min(shortest, time - before);
    before = time;
  }
  const room = isFiniteNumber(shortest)
    ? Math.min((shortest / Math.max(1, end - start)) * plotWidth * 0.7, plotWidth / 20)
    : Math.max(8, plotWidth / 60);
  return Math.max(2, room);
}

export interface Sample {
  time: number;
  startDate: string;
  endDate: string;
}

/** The times that have a value, in order, each with the days that it stands for. */
export function samplesOf(series: readonly PeriodicSeries[]): Sample[] {
  const samples = new Map<number, Sample>();
  for (const { points } of series) {
    for (const { x: time, startDate, endDate } of points) {
      if (!samples.has(time)) samples.set(time, { time, startDate, endDate });
    }
  }
  return [...samples.values()].sort((a, b) => a.time - b.time);
}
