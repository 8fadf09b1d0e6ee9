/*
 * Works out where a performance chart puts its plot, axes and bars, in drawing units. The axes
 * come first, from the series, the size and the domain; the bars then reuse that plot and its
 * scales. Vertical scales run from the plot's bottom to its top, so a larger value has a smaller
 * y.
 */
import type { Plot } from '#/design/kit/drawing';
import { type Range, rangeOf } from '#/design/kit/plot';
import { clamp } from '#/platform/clamp';
import type { Bar } from '../kit/marks';
import { linearScale, type Scale } from '../kit/scales';
import { roomyTicks, trainingLoadAxis } from '../kit/ticks';
import type { PerformanceSeries } from './series';

const HEADROOM = 1.12;

export interface PerformanceAxes {
  plot: Plot;
  x: Scale;
  left: Scale;
  right: Scale;
  /** The values written beside the grid lines. */
  leftTicks: number[];
  /** Training loads have ticks of their own. */
  rightTicks: number[];
}

interface AxesOptions {
  width: number;
  height: number;
  domain: Range;
  rightLabels: boolean;
  rightTssAxis: boolean;
}

const GRID = [0, 0.25, 0.5, 0.75, 1];

const valuesOf = (series: readonly PerformanceSeries[], right: boolean) =>
  series.flatMap((each) => (Boolean(each.right) === right ? each.points.map(({ y }) => y) : []));

export function performanceAxes(
  series: readonly PerformanceSeries[],
  { width, height, domain: [start, end], rightLabels, rightTssAxis }: AxesOptions,
): PerformanceAxes {
  const left = 36;
  // At least 1 wide, however narrow the drawing: 330 with labels at the right gives 36 to 291.
  const plot = {
    left,
    right: left + Math.max(1, width - left - (rightLabels ? 39 : 12)),
    top: 24,
    bottom: height - 34,
  };
  // Without values the range is 0 to 1, so that the left axis reaches 1.12.
  const [low, most] = rangeOf(valuesOf(series, false), [0, 1]);
  const high = most * HEADROOM;
  const rightMost = rangeOf(valuesOf(series, true), [0, 1])[1] * HEADROOM;
  const loads = trainingLoadAxis([rightMost]);
  const top = rightTssAxis ? loads.max : rightMost;
  // Listed from the top down, as a share of 0 gives `to` itself.
  const across = (from: number, to: number) => GRID.map((share) => to - (to - from) * share);
  return {
    plot,
    x: linearScale([start, Math.max(start + 1, end)], plot.left, plot.right),
    left: linearScale([low, high], plot.bottom, plot.top),
    right: linearScale([0, top], plot.bottom, plot.top),
    leftTicks: across(low, high),
    rightTicks: rightTssAxis ? roomyTicks(loads.ticks, plot.bottom - plot.top) : across(0, top),
  };
}

/** A bar for each point that is seen, marked where its time isn't over. */
export function performanceBars(
  { points, right }: PerformanceSeries,
  { plot, x, ...axes }: PerformanceAxes,
): (Bar & { time: number; incomplete: boolean })[] {
  const slot = (plot.right - plot.left) / Math.max(1, points.length);
  // A series may end in the middle of the plot: its bars mustn't cover each other either.
  const [first, second] = points;
  // Only the first two points are measured. Ten daily bars in a 20 day plot 255 wide have slots of
  // 25.5 but steps of 13.4, and so become 9.4 wide.
  const step = first && second ? x(second.x) - x(first.x) : slot;
  const width = clamp(0.7 * Math.min(slot, step), 2, 26);
  const y = right ? axes.right : axes.left;
  // A value of zero still gets a bar 1 high, just above this line.
  const zero = y(0);
  return points.flatMap((point) => {
    const centre = x(point.x);
    // The negated test also drops a centre that is NaN.
    if (point.y === null || !(centre >= plot.left && centre <= plot.right)) return [];
    const end = y(point.y);
    return {
      x: centre - width / 2,
      width,
      top: Math.min(end, zero - 1),
      bottom: Math.max(end, zero),
      time: point.x,
      incomplete: point.source?.incomplete === true,
    };
  });
}
