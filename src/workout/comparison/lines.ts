import type { Plot } from '#/design/kit/drawing';
import { type Range, rangeOf } from '#/design/kit/plot';
import type { Stream } from '#/workout-model/streams/points';
import { streamPath } from '../analysis/chart/linePaths';
import { fieldOf, positionsOf } from './alignment';
import type { ComparisonAlignment, ComparisonMetric } from './session';

interface DrawnStreams {
  streamA: Stream;
  streamB: Stream;
  metric: ComparisonMetric;
  alignment: ComparisonAlignment;
}

/** The samples that have a value, and where they stand. */
function measured(points: Stream, { metric, alignment }: DrawnStreams) {
  const field = fieldOf(metric);
  const positions = positionsOf(points, alignment);
  const places = new Float64Array(points.length);
  const values = new Float64Array(points.length);
  let count = 0;
  let low = Number.POSITIVE_INFINITY;
  let high = Number.NEGATIVE_INFINITY;
  for (let at = 0; at < points.length; at += 1) {
    const value = points[at]?.[field];
    if (value === null || value === undefined || !Number.isFinite(value)) continue;
    places[count] = positions[at] as number;
    values[count] = value;
    count += 1;
    if (value < low) low = value;
    if (value > high) high = value;
  }
  return {
    places: places.subarray(0, count),
    values: values.subarray(0, count),
    extremes: [low, high],
    ends: [positions[0], positions.at(-1)],
  };
}

const atLeastOne = ([low, high]: Range): Range => [low, Math.max(high, low + 1)];

/**
 * Both workouts over one axis and on one scale, so that the higher line is the one of more. Each ends
 * with its workout.
 */
export function comparisonLines(drawn: DrawnStreams, plot: Plot) {
  const [a, b] = [measured(drawn.streamA, drawn), measured(drawn.streamB, drawn)];
  const across = atLeastOne(rangeOf([...a.ends, ...b.ends]));
  const axis = atLeastOne(rangeOf([...a.extremes, ...b.extremes]));
  const path = ({ places, values }: typeof a) =>
    streamPath({
      ...{ times: places, values, axis },
      seen: { first: 0, last: values.length - 1 },
      plot: { ...plot, seconds: across },
      // A line joins what lies on either side of missing values.
      breakSeconds: Number.POSITIVE_INFINITY,
    }).line;
  return { across, axis, lineA: path(a), lineB: path(b), endA: a.ends[1], endB: b.ends[1] };
}
