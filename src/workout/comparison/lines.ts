import type { Plot } from '#/design/kit/drawing';
import { type Range, rangeOf } from '#/design/kit/plot';
import { oncePerStream, type Stream, type StreamMetric } from '#/workout-model/streams/points';
import { streamPath } from '../analysis/chart/linePaths';
import { positionsOf } from './alignment';
import { type ComparisonAlignment, type ComparisonMetric, METRIC_TABS, metricTab } from './session';

export interface DrawnStreams {
  streamA: Stream;
  streamB: Stream;
  metric: ComparisonMetric;
  alignment: ComparisonAlignment;
}

interface MetricColumn {
  /** NaN where one is missing. */
  values: Float64Array;
  /** The lowest and the highest, if there are any. */
  ends: readonly number[];
}

function columnOf(points: Stream, metric: StreamMetric): MetricColumn {
  const values = Float64Array.from(points, (point) => point[metric] ?? Number.NaN);
  return { values, ends: values.some(Number.isFinite) ? rangeOf(values) : [] };
}

/** All metrics at once, so that changing from one to another reads no sample. */
const columnsOf = oncePerStream(
  (points) =>
    Object.fromEntries(METRIC_TABS.map(({ field }) => [field, columnOf(points, field)])) as Record<
      StreamMetric,
      MetricColumn
    >,
);

/** What is drawn while nobody has chosen: the first metric that both have where neither has the usual one. */
export function sharedMetric(
  usual: ComparisonMetric,
  { streamA, streamB }: Pick<DrawnStreams, 'streamA' | 'streamB'>,
): ComparisonMetric {
  const loaded = [streamA, streamB].filter(({ length }) => length > 0);
  const has = loaded.map((points) => {
    const columns = columnsOf(points);
    return (metric: ComparisonMetric) => columns[metricTab(metric).field].ends.length > 0;
  });
  if (has.length === 0 || has.some((each) => each(usual))) return usual;
  return METRIC_TABS.find(({ id }) => has.every((each) => each(id)))?.id ?? usual;
}

const atLeastOne = ([low, high]: Range): Range => [low, Math.max(high, low + 1)];

/**
 * Both workouts over one axis and on one scale, so that the higher line is the one of more. Each ends
 * with its workout.
 */
export function comparisonLines({ streamA, streamB, metric, alignment }: DrawnStreams, plot: Plot) {
  const { field } = metricTab(metric);
  const positions = [streamA, streamB].map((points) => positionsOf(points, alignment));
  const [spanA = [], spanB = []] = positions.map((each) => [each[0], each.at(-1)]);
  const across = atLeastOne(rangeOf([...spanA, ...spanB]));
  const columns = [streamA, streamB].map((points) => columnsOf(points)[field]);
  const axis = atLeastOne(rangeOf(columns.flatMap(({ ends }) => ends)));
  const [lineA = '', lineB = ''] = columns.map(
    ({ values }, side) =>
      streamPath({
        values,
        axis,
        times: positions[side] as Float64Array,
        seen: { first: 0, last: values.length - 1 },
        plot: { ...plot, seconds: across },
        // What lies on either side of missing values is joined.
        breakSeconds: Number.POSITIVE_INFINITY,
      }).line,
  );
  const [endsA = [], endsB = []] = columns.map(({ ends }) => ends);
  return { across, axis, lineA, lineB, spanA, spanB, endsA, endsB };
}
