import type { Range } from '#/design/kit/plot';
import { clamp } from '#/platform/clamp';
import type { Stream } from '#/workout-model/streams/points';
import type { Column, StreamColumns } from './columns';
import type { SeriesKey } from './series';

/** Which samples are seen, the last one included. */
export interface SeenSamples {
  first: number;
  last: number;
}

/** The values at the bottom and at the top of the plot, for each line. */
export type StreamAxes = Readonly<Record<SeriesKey, Range>>;

/** Where between the bottom and the top of the plot a value stands, from 0 to 1. */
export const normalizeY = (value: number, [low, high]: Range): number =>
  clamp((value - low) / (high - low), 0, 1);

/** Of the samples that are seen; empty ranges are upside down. */
function rangeOf(column: Column, { first, last }: SeenSamples): Range {
  let low = Number.POSITIVE_INFINITY;
  let high = Number.NEGATIVE_INFINITY;
  for (let at = first; at <= last; at += 1) {
    const value = column[at] as number;
    if (value < low) low = value;
    if (value > high) high = value;
  }
  return [low, high];
}

/** The top of the axis of power, which leaves a little room; `divisor` is a weight for watts per kilogram. */
export function powerChartCeiling(highest: number, divisor: number, base: number): number {
  const top = Math.max(base, (highest / divisor) * 1.05);
  const step = base >= 10 ? 100 : 1;
  return Math.ceil(top / step) * step;
}

/** Heights have no bottom of their own: they take the middle of the plot. */
function heightAxis([low, high]: Range): Range {
  if (!(high > low)) return Number.isFinite(low) ? [low - 1, low + 1] : [0, 1];
  const room = (0.12 / 0.76) * (high - low);
  return [low - room, high + room];
}

/** The highest power, pauses included. */
export function highestPower(points: Stream, { first, last }: SeenSamples): number {
  let highest = 0;
  for (let at = first; at <= last; at += 1) {
    const power = points[at]?.power ?? 0;
    if (power > highest) highest = power;
  }
  return highest;
}

interface AxisOptions {
  columns: StreamColumns;
  seen: SeenSamples;
  /** The highest power that was recorded in what is seen. */
  power: number;
  /** For watts per kilogram. */
  weight: number | null;
  inSteps: boolean;
}

export function streamAxes({ columns, seen, power, weight, inSteps }: AxisOptions): StreamAxes {
  const { smooth } = columns;
  const watts = weight
    ? powerChartCeiling(power, weight, 8) * weight
    : powerChartCeiling(power, 1, 520);
  const fastest = Math.max(12, rangeOf(smooth.speed, seen)[1]) * 1.12;
  return {
    power: [0, watts],
    hr: [55, 195],
    // A runner takes two steps where a rider turns once.
    cadence: [0, inSteps ? 310 : 155],
    speed: [0, clamp(Math.ceil(fastest / 6 - 1e-9) * 6, 12, 120)],
    elevation: heightAxis(rangeOf(smooth.elevation, seen)),
  };
}
