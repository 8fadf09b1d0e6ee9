import { haversine } from '#/workout-model/places';
import {
  oncePerStream,
  type Stream,
  type StreamMetric,
  type StreamPoint,
} from '#/workout-model/streams/points';
import { streamBreakSeconds } from '#/workout-model/streams/smoothing';
import { type ComparisonAlignment, type ComparisonMetric, metricTab } from './session';

/** Two workouts at one place of their common axis. */
interface AlignedPoint {
  /** Seconds or metres. */
  x: number;
  valueA: number | null;
  valueB: number | null;
}

const LIMIT = 2000;

/** Metres from the first sample to each one. Nobody knows of a way that was covered in a gap. */
export const buildCumulativeDistance = oncePerStream((points): Float64Array => {
  const longest = streamBreakSeconds(points);
  const metres = new Float64Array(points.length);
  let before = points[0];
  for (let at = 1; at < points.length && before; at += 1) {
    const point = points[at] as StreamPoint;
    const seconds = point.timeSeconds - before.timeSeconds;
    let step = 0;
    if (seconds <= longest) {
      const { positionLat: lat, positionLong: lng } = point;
      if (
        before.positionLat !== null &&
        before.positionLong !== null &&
        lat !== null &&
        lng !== null
      ) {
        step = haversine(before.positionLat, before.positionLong, lat, lng);
      } else if (seconds > 0 && before.speed !== null && point.speed !== null) {
        step = (((before.speed + point.speed) / 2) * seconds) / 3.6;
      }
    }
    metres[at] = (metres[at - 1] as number) + step;
    before = point;
  }
  return metres;
});

const secondsOf = oncePerStream((points) =>
  Float64Array.from(points, ({ timeSeconds }) => timeSeconds),
);

/** Where each sample stands on the common axis. */
export const positionsOf = (points: Stream, alignment: ComparisonAlignment): Float64Array =>
  (alignment === 'distance' ? buildCumulativeDistance : secondsOf)(points);

export const sliceStreamByTime = (points: Stream, start: number, end: number): Stream =>
  points.filter(({ timeSeconds }) => timeSeconds >= start && timeSeconds <= end);

function downsampleSeries<Item>(list: readonly Item[], limit = LIMIT): readonly Item[] {
  if (list.length <= limit) return list;
  const step = list.length / limit;
  return Array.from({ length: limit }, (_, at) => list[Math.floor(at * step)] as Item);
}

/** Between two samples their values are joined; beyond the ends the outer ones go on. */
function sampleAtX(points: Stream, positions: Float64Array, field: StreamMetric, x: number) {
  const last = points.length - 1;
  if (last < 0) return null;
  if (x <= (positions[0] as number)) return points[0]?.[field] ?? null;
  if (x >= (positions[last] as number)) return points[last]?.[field] ?? null;
  let low = 0;
  let high = last;
  while (low < high - 1) {
    const middle = (low + high) >>> 1;
    if ((positions[middle] as number) <= x) low = middle;
    else high = middle;
  }
  const [before, after] = [points[low]?.[field] ?? null, points[high]?.[field] ?? null];
  if (before === null || after === null) return before ?? after;
  const from = positions[low] as number;
  const span = (positions[high] as number) - from || 1;
  return before + ((x - from) / span) * (after - before);
}

/** Both workouts at the same places of one axis. */
export function alignStreams(
  a: Stream,
  b: Stream,
  metric: ComparisonMetric,
  alignment: ComparisonAlignment,
  limit = LIMIT,
): readonly AlignedPoint[] {
  const { field } = metricTab(metric);
  const [placesA, placesB] = [positionsOf(a, alignment), positionsOf(b, alignment)];
  if (a.length === 0 || b.length === 0) {
    const [only, places] = a.length > 0 ? [a, placesA] : [b, placesB];
    const aligned = Array.from(places, (x, at): AlignedPoint => {
      const value = only[at]?.[field] ?? null;
      return { x, valueA: only === a ? value : null, valueB: only === a ? null : value };
    });
    return downsampleSeries(aligned, limit);
  }
  const end = Math.max(placesA.at(-1) ?? 0, placesB.at(-1) ?? 0);
  const count = Math.min(limit, Math.max(a.length, b.length));
  const step = count > 1 ? end / (count - 1) : 0;
  return Array.from({ length: count }, (_, at) => ({
    x: at * step,
    valueA: sampleAtX(a, placesA, field, at * step),
    valueB: sampleAtX(b, placesB, field, at * step),
  }));
}
