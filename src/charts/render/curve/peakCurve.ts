import { catmullRom, type Range, rangeOf, scale } from '#/design/kit/plot';
import type { PlotPoint } from '../kit/paths';
import { logScale } from '../kit/scales';

/** The best of a length: a duration in seconds, or a distance in metres for paces over distances. */
export interface PeakCurvePoint {
  key: string;
  /** 0 stands for the highest value at all. */
  interval: number;
  label: string;
  value: number;
  workoutId?: number;
}

/** Lengths are spread by their ratio, so that seconds and hours both have room. */
export const logX = (
  interval: number,
  minI: number,
  maxI: number,
  ml: number,
  cw: number,
): number => logScale([minI, maxI], ml, ml + cw)(interval);

export const valueToPlotY = (
  value: number,
  yMin: number,
  yMax: number,
  top: number,
  height: number,
): number => scale([yMin, yMax], top + height, top)(value);

export function pointsToPlotCoords(
  points: readonly PeakCurvePoint[],
  minI: number,
  maxI: number,
  ml: number,
  top: number,
  cw: number,
  height: number,
  yMin: number,
  yMax: number,
): PlotPoint[] {
  const x = logScale([minI, maxI], ml, ml + cw);
  const y = scale([yMin, yMax], top + height, top);
  return points.map(({ interval, value }) => ({ x: x(interval), y: y(value) }));
}

export const touchXToSvgX = (x: number, width: number, viewBoxWidth: number): number =>
  width > 0 ? (x / width) * viewBoxWidth : 0;

export function buildSmoothLinePath(points: readonly PlotPoint[]): string {
  const [only] = points;
  if (only && points.length === 1) return `M ${only.x},${only.y}`;
  return catmullRom(
    points.map(({ x, y }) => [x, y]),
    ',',
    ' ',
  );
}

export function buildSmoothAreaPath(points: readonly PlotPoint[], base: number): string {
  const [first] = points;
  const last = points.at(-1);
  if (!first || !last || points.length < 2) return '';
  return `${buildSmoothLinePath(points)} L ${last.x},${base} L ${first.x},${base} Z`;
}

export interface CurveYAxis {
  yMin: number;
  yMax: number;
  yTicks: number[];
}

/** How far apart the ticks of an axis stand, by its length. */
type Steps = readonly Range[];

const FROM_ZERO: Steps = [
  [200, 50],
  [500, 100],
];
const AROUND: Steps = [[80, 20], ...FROM_ZERO];
/** For speeds and for watts per kilogram. */
const SMALL: Steps = [
  [5, 1],
  [12, 2],
  [50, 5],
];

const stepFor = (length: number, steps: Steps): number =>
  steps.find(([longest]) => length <= longest)?.[1] ?? 250;

const axisBetween = (yMin: number, yMax: number, step: number): CurveYAxis => ({
  yMin,
  yMax,
  yTicks: Array.from({ length: Math.floor((yMax - yMin) / step) + 1 }, (_, at) => yMin + at * step),
});

/** From 0 up, or only around the values when `tight`. */
export function computeYAxis(points: readonly PeakCurvePoint[], tight: boolean): CurveYAxis {
  const [min, max] = rangeOf(
    points.map(({ value }) => value),
    points.length > 0 ? undefined : [0, 0],
  );
  const small = max > 0 && max < 50;
  if (!tight) {
    const unit = small ? stepFor(max, SMALL) : 50;
    const yMax = Math.ceil(max / unit) * unit || 100;
    return axisBetween(0, yMax, small ? unit : stepFor(yMax, FROM_ZERO));
  }
  const room = 0.03 * Math.max(max - min, 0.05 * max, 1);
  const [low, high] = [Math.max(0, min - room), max + room];
  const step = stepFor(high - low, small ? SMALL : AROUND);
  return axisBetween(Math.floor(low / step) * step, Math.ceil(high / step) * step, step);
}
