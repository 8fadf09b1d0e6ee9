/*
 * Turns the raw points of a metric into positions for drawing. Points without a usable date or
 * value are dropped and the rest sorted by time; their range then sets the axis, the axis its
 * ticks, and the longest tick text the left edge, from which the x positions follow.
 */
import { isFiniteNumber, type Range, rangeOf } from '#/design/kit/plot';
import type { MetricPoint } from '../data/metrics';
import { chartTime } from '../kit/days';
import { linearScale } from '../kit/scales';
import { roundStep } from '../kit/ticks';
import { metricNumber } from './metricTexts';

export interface Reading extends MetricPoint {
  x: number;
  y: number;
}

interface Tick {
  value: number;
  y: number;
}

export interface MetricGeometry {
  coords: Reading[];
  ticks: Tick[];
  /** The readings whose dates are written below. */
  labelIndices: number[];
  left: number;
  right: number;
  top: number;
  bottom: number;
}

const STEPS = [1, 2, 2.5, 5, 10];

/** Room above and below the values, up to round numbers: the axis and its step. */
function metricAxis([low, high]: Range): [low: number, high: number, step: number] {
  const flat = low === high;
  // Equal values have no spread to take a share of, so the room comes from the value itself, at
  // least 1. For 70 it is 1.05, the step becomes 1, and the axis runs from 68 to 72.
  const room = flat ? Math.max(Math.abs(low) * 0.015, 1) : (high - low) * 0.2;
  const step = roundStep((high - low + 2 * room) / 3, STEPS);
  if (!flat) {
    // Both ends are multiples of the step: 70 to 72.5 with 0.5 of room and a step of 2 gives 68 to
    // 74.
    return [Math.floor((low - room) / step) * step, Math.ceil((high + room) / step) * step, step];
  }
  const around = Math.ceil(room / step) * step;
  return [low - around, high + around, step];
}

/** Between two dates, so that they can be read. */
const LABEL_ROOM = 64;

function datesShown(coords: readonly Reading[]): number[] {
  // Indices never repeat: with one or two readings the middle is the first, which isn't apart from
  // itself.
  const last = coords.length - 1;
  const middle = Math.floor(last / 2);
  const isApart = (from: number, to: number) =>
    (coords[to]?.x ?? 0) - (coords[from]?.x ?? 0) >= LABEL_ROOM;
  return [
    0,
    ...(isApart(0, middle) && isApart(middle, last) ? [middle] : []),
    ...(isApart(0, last) ? [last] : []),
  ];
}

/** Of a digit beside the axis. */
const DIGIT = 7;

const isReading = ({ date, value }: MetricPoint): boolean =>
  date.length === 10 && isFiniteNumber(chartTime(date)) && isFiniteNumber(value);

export const hasReadings = (points: readonly MetricPoint[]): boolean => points.some(isReading);

/** Where the readings, the axis and the dates of a metric stand; nothing without readings. */
export function metricTrendGeometry(
  points: readonly MetricPoint[],
  width: number,
  height: number,
): MetricGeometry | undefined {
  // Filtering makes a new array, so sorting leaves the caller's points alone. Readings of one day
  // keep their order.
  const readings = points
    .filter(isReading)
    .map(({ date, value }) => ({ date, value, time: chartTime(date) }))
    .sort((a, b) => a.time - b.time);
  const [first] = readings;
  const last = readings.at(-1);
  if (!first || !last) return undefined;

  const [low, high, step] = metricAxis(rangeOf(readings.map(({ value }) => value)));
  // The second tick is measured too, as it may have decimals where the ends have none.
  const longest = Math.max(...[low, low + step, high].map((tick) => metricNumber(tick).length));
  const left = Math.max(44, 12 + DIGIT * longest);
  const [right, top, bottom] = [width - 20, 28, height - 36];
  const y = linearScale([low, high], bottom, top);
  // One day has no span to spread readings over.
  const x =
    first.time === last.time
      ? () => (left + right) / 2
      : linearScale([first.time, last.time], left, right);
  const coords = readings.map(({ date, value, time }) => ({
    date,
    value,
    x: x(time),
    y: y(value),
  }));
  // Rounded, since dividing decimal steps can land just beside a whole number.
  const ticks = Array.from({ length: Math.round((high - low) / step) + 1 }, (_, at) => {
    const value = low + at * step;
    return { value, y: y(value) };
  });
  return { coords, ticks, labelIndices: datesShown(coords), left, right, top, bottom };
}
