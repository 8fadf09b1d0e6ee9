import { clamp } from '#/platform/clamp';
import { isUnixTime, type Stream, type StreamPoint } from './points';

/** Most recordings have the right times already: copying a long one is what takes phones longest here. */
function withTimes(points: StreamPoint[], timeOf: (index: number) => number): StreamPoint[] {
  const stay = points.every(({ timeSeconds }, i) => timeSeconds === Math.max(0, timeOf(i)));
  return stay
    ? points
    : points.map((point, i) => ({ ...point, timeSeconds: Math.max(0, timeOf(i)) }));
}

/** The samples' wall-clock times; one that lacks its own takes its predecessor's. */
function wallClock(points: Stream): number[] {
  let latest = points[0]?.timestamp ?? 0;
  return points.map(({ timestamp }) => (latest = timestamp ?? latest));
}

function neverGoesBack(points: Stream): boolean {
  let latest = Number.NEGATIVE_INFINITY;
  return points.every(({ timestamp }) => {
    const ordered = timestamp !== null && Number.isFinite(timestamp) && timestamp >= latest;
    latest = timestamp ?? latest;
    return ordered;
  });
}

/** The times that the parser gives to samples without any: every five seconds from 0. */
function spacedByParser(times: readonly number[]): boolean {
  const count = times.length;
  const last = times.at(-1) ?? 0;
  const off = Math.abs(last - 5 * (count - 1));
  return count > 10 && (times[0] ?? 0) < 120 && off <= Math.max(10, 0.01 * count);
}

/**
 * Moves a recording's times to 0 … total, so that it and the planned structure share an axis.
 * Wall-clock times are taken where each sample has one, or where the others don't fit the total;
 * samples whose times say nothing are spread evenly.
 */
export function normalizeWorkoutStreamTimeline(
  points: StreamPoint[],
  totalSeconds: number,
): StreamPoint[] {
  const firstStamp = points[0]?.timestamp;
  const lastStamp = points.at(-1)?.timestamp;
  if (isUnixTime(firstStamp) && neverGoesBack(points))
    return withTimes(points, (i) => (points[i]?.timestamp ?? firstStamp) - firstStamp);
  if (points.length === 0 || !(totalSeconds > 0)) return points;

  const received = points.map(({ timeSeconds }) => timeSeconds);
  const spanOf = (times: readonly number[]) => (times.at(-1) ?? 0) - (times[0] ?? 0);
  const fits = (span: number, longest: number) =>
    span > 0 && span >= 0.55 * totalSeconds && span <= longest * totalSeconds;

  let times = received;
  if (!isUnixTime(received[0]) && isUnixTime(firstStamp) && lastStamp && lastStamp > firstStamp) {
    const span = spanOf(received);
    const differs = Math.abs(span - (lastStamp - firstStamp)) > 0.2 * totalSeconds;
    if (differs || !fits(span, 1.4)) times = wallClock(points);
  }

  const span = spanOf(times);
  if (spacedByParser(received) || !fits(span, 1.35))
    return withTimes(points, (i) => (i / Math.max(1, points.length - 1)) * totalSeconds);
  const start = times[0] ?? 0;
  const scale = Math.abs(span - totalSeconds) > 0.03 * totalSeconds ? totalSeconds / span : 1;
  return withTimes(points, (i) => ((times[i] ?? start) - start) * scale);
}

/** The length of an axis that holds the whole workout and the whole recording. */
export const resolveChartTimeBase = (totalSeconds: number, lastSeconds?: number | null): number =>
  Math.max(totalSeconds || 0, lastSeconds || 0, 1);

export const secToChartFrac = (seconds: number, timeBase: number): number =>
  timeBase > 0 ? clamp(seconds / timeBase, 0, 1) : 0;

export function streamIndexToChartFrac(index: number, points: Stream, timeBase: number): number {
  if (points.length === 0) return 0;
  const seconds = points[index]?.timeSeconds;
  if (typeof seconds === 'number' && Number.isFinite(seconds))
    return secToChartFrac(seconds, timeBase);
  return clamp(index / Math.max(1, points.length - 1), 0, 1);
}
