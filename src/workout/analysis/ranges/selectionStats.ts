/*
 * Works out the figures of a stretch that is selected in a workout. Two sample positions are put
 * in order and kept inside the stream, then time, distance, work and the range of each value are
 * taken from the same samples. A run's metrics are a separate step: they come from the server's
 * calculation if it has any, else from range stats that the caller has already computed.
 */
import type { MetricRange } from '#/backend/types';
import { computeRangeDistanceM } from '#/workout-model/streams/distance';
import type { Stream } from '#/workout-model/streams/points';
import type { RangeStats } from '#/workout-model/streams/ranges';
import { streamBreakSeconds } from '#/workout-model/streams/smoothing';
import { type Measured, readingOf } from './readings';
import type { SelectionRunningMetrics, SelectionStats } from './types';

/**
 * Readings of NaN are skipped, as a single one would turn the minimum, the maximum and the sum
 * into NaN. Without any reading the result is undefined, not a range of infinities.
 */
function rangeOf(points: Stream, from: number, to: number, metric: Measured) {
  let min = Number.POSITIVE_INFINITY;
  let max = Number.NEGATIVE_INFINITY;
  let [sum, count] = [0, 0];
  for (let at = from; at <= to; at += 1) {
    const point = points[at];
    const value = point ? readingOf(point, metric) : Number.NaN;
    if (Number.isNaN(value)) continue;
    min = Math.min(min, value);
    max = Math.max(max, value);
    sum += value;
    count += 1;
  }
  return count > 0 ? ({ min, avg: sum / count, max } satisfies MetricRange) : undefined;
}

/** In kilojoules. Devices that pause by themselves just send nothing: no work is done then. */
function workOf(points: Stream, from: number, to: number): number | undefined {
  const longest = streamBreakSeconds(points);
  // Stays undefined until a step counts, so that no measured power differs from work of zero.
  let joules: number | undefined;
  // Power is held from a sample to the next one, so the last sample only closes the step before
  // it.
  for (let at = from; at < to; at += 1) {
    const [point, next] = [points[at], points[at + 1]];
    if (!point || !next || point.paused || !Number.isFinite(point.power)) continue;
    const step = next.timeSeconds - point.timeSeconds;
    // Two samples of one moment add nothing, nor does a step longer than the stream's break.
    // Negative power counts as zero.
    if (step > 0 && step <= longest) joules = (joules ?? 0) + Math.max(0, point.power ?? 0) * step;
  }
  return joules === undefined ? undefined : joules / 1000;
}

/** Of the stretch between two samples, both included. */
export function workoutSelectionStats(points: Stream, a: number, b: number): SelectionStats {
  // The ends may come in either order. With 5 samples, 7 and -2 become 0 to 4; in an empty stream
  // the last position is -1, so the loops don't run and the time is 0.
  const from = Math.max(0, Math.min(a, b));
  const to = Math.min(points.length - 1, Math.max(a, b));
  const [first, last] = [points[from], points[to]];
  return {
    total_time: first && last && to > from ? last.timeSeconds - first.timeSeconds : 0,
    distance: computeRangeDistanceM(points, from, to) ?? undefined,
    work: workOf(points, from, to),
    min_max_avg: {
      power: rangeOf(points, from, to, 'power'),
      heart_rate: rangeOf(points, from, to, 'heartRate'),
      cadence: rangeOf(points, from, to, 'cadence'),
      speed: rangeOf(points, from, to, 'speed'),
    },
  };
}

interface RangeCalculation {
  running_metrics?: SelectionRunningMetrics | null;
  total_ascent?: SelectionRunningMetrics['ascent_m'];
  total_descent?: SelectionRunningMetrics['descent_m'];
}

/** What the server knows of a run's stretch; until it has answered, what the samples say. */
export function runningSelectionMetrics(
  { running_metrics, total_ascent, total_descent }: RangeCalculation,
  stats: RangeStats | null,
  stepsPerMinute: boolean,
): SelectionRunningMetrics {
  // Totals only fill in a climb or descent that the metrics lack; a 0 in the metrics is kept.
  if (running_metrics) {
    return {
      ...running_metrics,
      ascent_m: running_metrics.ascent_m ?? total_ascent,
      descent_m: running_metrics.descent_m ?? total_descent,
    };
  }
  // Speed is in km/h: 12 gives 3600 / 12 = 300 seconds per kilometre. Without speed the pace is
  // null, not a division by zero.
  const speed = stats?.speed?.avg ?? 0;
  return {
    version: 'local-selection',
    cadence_unit: 'spm',
    raw_cadence_unit: 'cycles/min',
    duration_seconds: stats?.duration,
    avg_pace_seconds_per_km: speed > 0 ? 3600 / speed : null,
    cadence: stepsPerMinute ? stats?.cadence : null,
    heart_rate: stats?.heartRate ?? undefined,
    power: stats?.power ?? undefined,
  };
}
