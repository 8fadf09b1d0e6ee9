import type { Plot } from '#/design/kit/drawing';
import { type Range, rangeOf } from '#/design/kit/plot';
import { oncePerStream, type Stream, type StreamMetric } from '#/workout-model/streams/points';
import { streamPath } from '../analysis/chart/linePaths';
import { fieldOf, positionsOf } from './alignment';
import type { ComparisonAlignment, ComparisonMetric } from './session';

export interface DrawnStreams {
  streamA: Stream;
  streamB: Stream;
  metric: ComparisonMetric;
  alignment: ComparisonAlignment;
}

const METRICS: readonly StreamMetric[] = ['power', 'heartRate', 'cadence', 'speed', 'altitude'];

/** All metrics at once, so that changing from one to another reads no sample; NaN where one is missing. */
const columnsOf = oncePerStream((points) => {
  const columns = {} as Record<StreamMetric, Float64Array>;
  for (const metric of METRICS) {
    columns[metric] = Float64Array.from(points, (point) => point[metric] ?? Number.NaN);
  }
  return columns;
});

/** No more than can be told apart: the lowest and the highest value of each point of the width. */
function thinLine(
  positions: Float64Array,
  values: Float64Array,
  [start, end]: Range,
  width: number,
) {
  const places: number[] = [];
  const kept: number[] = [];
  const step = (end - start) / Math.max(1, width);
  let limit = start + step;
  let low = -1;
  let high = -1;
  let least = Number.POSITIVE_INFINITY;
  let most = Number.NEGATIVE_INFINITY;
  const keep = (at: number) => {
    places.push(positions[at] as number);
    kept.push(values[at] as number);
  };
  const close = () => {
    if (low < 0) return;
    keep(Math.min(low, high));
    if (low !== high) keep(Math.max(low, high));
    low = high = -1;
    least = Number.POSITIVE_INFINITY;
    most = Number.NEGATIVE_INFINITY;
  };
  for (let at = 0; at < values.length; at += 1) {
    const position = positions[at] as number;
    if (position >= limit) {
      close();
      limit = start + (Math.floor((position - start) / step) + 1) * step;
    }
    const value = values[at] as number;
    if (value < least) {
      least = value;
      low = at;
    }
    if (value > most) {
      most = value;
      high = at;
    }
  }
  close();
  return { times: Float64Array.from(places), values: Float64Array.from(kept) };
}

const atLeastOne = ([low, high]: Range): Range => [low, Math.max(high, low + 1)];

/**
 * Both workouts over one axis and on one scale, so that the higher line is the one of more. Each ends
 * with its workout.
 */
export function comparisonLines({ streamA, streamB, metric, alignment }: DrawnStreams, plot: Plot) {
  const field = fieldOf(metric);
  const positions = [streamA, streamB].map((points) => positionsOf(points, alignment));
  const [spanA = [], spanB = []] = positions.map((each) => [each[0], each.at(-1)]);
  const across = atLeastOne(rangeOf([...spanA, ...spanB]));
  const lines = [streamA, streamB].map((points, side) =>
    thinLine(
      positions[side] as Float64Array,
      columnsOf(points)[field],
      across,
      plot.right - plot.left,
    ),
  );
  const axis = atLeastOne(rangeOf(lines.flatMap(({ values }) => [...values])));
  const [lineA = '', lineB = ''] = lines.map(
    (line) =>
      streamPath({
        ...line,
        axis,
        seen: { first: 0, last: line.values.length - 1 },
        plot: { ...plot, seconds: across },
        // What lies on either side of missing values is joined.
        breakSeconds: Number.POSITIVE_INFINITY,
      }).line,
  );
  return { across, axis, lineA, lineB, spanA, spanB };
}
