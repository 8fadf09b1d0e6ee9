import type { PeakCurvePoint } from '#/charts/render/curve/peakCurve';
import { nearestCurveInterval } from '#/charts/render/kit/nearest';
import { monotonePath, straightPath } from '#/charts/render/kit/paths';
import { linearScale, logScale } from '#/charts/render/kit/scales';
import type { Plot } from '#/design/kit/drawing';
import { clamp } from '#/platform/clamp';
import type { PeakType } from './peakTypes';
import { powerAxisTicks, powerFocusRatio, valueAxis } from './valueAxis';

interface CurveGeometryInput {
  /** Ascending, and with real values above 0. */
  current: readonly PeakCurvePoint[];
  compare: readonly PeakCurvePoint[];
  /** Of the whole drawing, in points. */
  width: number;
  height: number;
  peakType: PeakType;
  /** Curves in place of straight lines. */
  smooth?: boolean;
  /** The intervals are metres. */
  distance?: boolean;
  /** Speeds are shown as paces. */
  pace?: boolean;
  /** The lines of a legend in the upper corner, below which the plot begins. */
  legend?: number;
}

/** Where everything on the card of a peak curve stands. */
export interface CurveGeometry {
  plot: Plot;
  /** The lengths at which one of the curves has a value. */
  intervals: number[];
  /** Those that are named below the plot. */
  durations: number[];
  /** The values that are named beside it. */
  ticks: number[];
  step: number;
  /** The upper quarter shows the powers above 1000 W. */
  focused: boolean;
  x: (interval: number) => number;
  /** The length that a finger means. */
  intervalAt: (x: number) => number | undefined;
  /** Of a value on the axis, which is a pace where speeds are shown so. */
  axisY: (value: number) => number;
  /** Of a value of the curves. */
  y: (value: number) => number;
  currentPath: string;
  comparePath: string;
  /** Between the current curve and the bottom. */
  fill: string;
}

/** Below the plot, for the names of the lengths. */
const AXIS_HEIGHT = 48;

/** Of a legend in the corner of the drawing. */
export const LEGEND_TOP = 8;
const LEGEND_LINE = 22;

export const paceOf = (speed: number): number => 3600 / speed;

/** Between two names, and between the last but one and the end of the axis. */
const [LABEL_ROOM, END_ROOM] = [48, 52];
const NAMED_SECONDS = [0, 5, 60, 300, 1200];

function lengthAxis(intervals: readonly number[], distance: boolean) {
  const first = intervals[0];
  const last = intervals.at(-1);
  if (distance) {
    const [min, end] = [first ?? 400, last ?? 400];
    return min === end ? { min: min / 2, max: end * 2, end } : { min, max: end, end };
  }
  const max = Math.max(3600, last ?? 0);
  return { min: clamp(first ?? 5, 1, 5), max, end: max };
}

/** The end is always named; what stands before it needs room on both sides. */
function namedLengths(candidates: readonly number[], end: number, x: (at: number) => number) {
  const named: number[] = [];
  for (const candidate of candidates) {
    const last = named.at(-1);
    const roomy = last === undefined || x(candidate) - x(last) >= LABEL_ROOM;
    if (candidate !== end && roomy && x(end) - x(candidate) >= END_ROOM) named.push(candidate);
  }
  return [...named, end];
}

export function buildCurveGeometry({
  current,
  compare,
  width,
  height,
  peakType,
  smooth = false,
  distance = false,
  pace = false,
  legend = 0,
}: CurveGeometryInput): CurveGeometry {
  const unit = width / 600;
  const plot = {
    left: Math.max(34, 56 * unit),
    right: width - 18 * unit,
    top: Math.max(24 * unit, legend * LEGEND_LINE + LEGEND_TOP),
    bottom: height - AXIS_HEIGHT,
  };
  const all = [...current, ...compare];
  const intervals = [...new Set(all.map(({ interval }) => interval))].sort((a, b) => a - b);
  const { min, max, end } = lengthAxis(intervals, distance);
  const x = logScale([min, max], plot.left, plot.right);
  const candidates = distance
    ? intervals
    : NAMED_SECONDS.filter((seconds) => seconds > 0 || intervals[0] === 0);

  const values = all.map(({ value }) => value);
  const power = peakType === 'pw_peak';
  const axis = valueAxis(pace ? values.map(paceOf) : values, pace ? 'pace' : peakType);
  const { floor, ceiling } = axis;
  const focused = power && ceiling > 1000;
  const linear = linearScale(
    [floor, ceiling],
    ...(pace ? ([plot.top, plot.bottom] as const) : ([plot.bottom, plot.top] as const)),
  );
  const tall = plot.bottom - plot.top;
  const axisY = focused
    ? (watts: number) => plot.bottom - powerFocusRatio(watts, ceiling) * tall
    : linear;
  const y = pace ? (speed: number) => axisY(paceOf(speed)) : axisY;

  const draw = smooth ? monotonePath : straightPath;
  const pathOf = (points: readonly PeakCurvePoint[]) =>
    draw(points.map(({ interval, value }) => ({ x: x(interval), y: y(value) })));
  const currentPath = pathOf(current);
  const [first] = current;
  const last = current.at(-1);
  return {
    plot,
    intervals,
    durations: namedLengths(candidates, end, x),
    ticks: power ? powerAxisTicks(ceiling, tall) : axis.ticks,
    step: axis.step,
    focused,
    x,
    // The highest value of all stands on the edge, together with the first second.
    intervalAt: (place) =>
      place <= plot.left
        ? intervals[0]
        : nearestCurveInterval(intervals, x.invert(Math.min(place, plot.right))),
    axisY,
    y,
    currentPath,
    comparePath: pathOf(compare),
    fill:
      first && last && first !== last
        ? `${currentPath} L${x(last.interval)},${plot.bottom} L${x(first.interval)},${plot.bottom} Z`
        : '',
  };
}

/** Between a point and the foot of its value. */
const [ABOVE, BELOW] = [16, 22];

/**
 * The heights at which the values of two points are written: one above both, the other below. Where
 * the plot ends too soon, both stand on the other side, one above the other.
 */
export function valueLines(upper: number, lower: number, { top, bottom }: Plot) {
  if (lower + BELOW > bottom - 5) {
    return { upper: upper - 2 * ABOVE, lower: upper - ABOVE };
  }
  return upper - ABOVE < top + 12
    ? { upper: lower + BELOW, lower: lower + BELOW + ABOVE }
    : { upper: upper - ABOVE, lower: lower + BELOW };
}
