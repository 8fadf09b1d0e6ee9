/*
 * Gathers the figures of one side of a comparison from three sources: a whole workout's record,
 * the samples of a segment, or the server's calculation for that segment. All end in
 * ComparisonMetrics, so the sides can be compared whichever source they came from.
 * readRangeMetrics also uses the samples, to find the clock times it must ask with and a distance
 * of its own.
 */
import { ApiService } from '#/backend/api/apiService';
import type { Id, WorkoutRecord } from '#/backend/types';
import { serverNumber } from '#/workout-model/numbers';
import { computeRangeDistanceM } from '#/workout-model/streams/distance';
import { isInSteps, type Stream } from '#/workout-model/streams/points';
import { computeRangeStats, findStreamIndicesForRange } from '#/workout-model/streams/ranges';
import { metresOf } from '../analysis/statistics/selectionFigures';
import {
  apiRangeToMetrics,
  type ComparisonMetrics,
  comparisonMetricsAreEmpty,
  extractSelectedRangeCalculation,
  rangeStatsToMetrics,
} from './deltas';
import type { ComparisonSegment } from './session';

/** Of a whole workout: what its record and its sensors say. */
export function fullWorkoutMetrics(workout: WorkoutRecord | null): ComparisonMetrics {
  if (!workout) return {};
  const { details, running_metrics } = workout;
  // The measured ranges come before the record's own columns, figure by figure. An empty
  // min_max_avg also ends this search, and the columns then fill in.
  const { power, heart_rate, cadence, speed } =
    details?.min_max_avg ?? details?.data?.min_max_avg ?? {};
  // As in apiRangeToMetrics, a known step rate leaves avgCadence null.
  const avgSteps = serverNumber(running_metrics?.cadence?.avg);
  return {
    durationSec: serverNumber(workout.total_time),
    distanceM: serverNumber(workout.distance),
    avgPower: serverNumber(power?.avg ?? workout.power_average),
    maxPower: serverNumber(power?.max ?? workout.max_power),
    np: serverNumber(workout.np),
    tss: serverNumber(workout.tss_actual),
    vi: serverNumber(workout.vi),
    avgHr: serverNumber(heart_rate?.avg ?? workout.heart_rate_average),
    maxHr: serverNumber(heart_rate?.max ?? workout.heart_rate_maximum),
    avgCadence: avgSteps === null ? serverNumber(cadence?.avg ?? workout.avg_cadence) : null,
    avgSteps,
    avgSpeed: serverNumber(speed?.avg ?? workout.avg_speed),
    elevationGain: serverNumber(workout.total_ascent),
  };
}

/** Of a segment: what its samples say. */
export function buildStreamMetrics(points: Stream, segment: ComparisonSegment): ComparisonMetrics {
  const { startSec, endSec } = segment;
  const { startIdx, endIdx } = findStreamIndicesForRange(points, startSec, endSec);
  // Undefined for an empty stream. The check below is needed because the index found may lie
  // outside the segment: with samples up to 600 s and a segment from 700 to 800 s, any sample is
  // too early and the result is empty.
  const first = points[startIdx];
  // Of a segment beyond the recording nothing is known.
  if (!first || first.timeSeconds < startSec || first.timeSeconds > endSec) return {};
  const stats = computeRangeStats(points, startIdx, endIdx);
  return rangeStatsToMetrics(
    stats,
    computeRangeDistanceM(points, startIdx, endIdx),
    isInSteps(points),
  );
}

/** The wall-clock seconds of a segment, where the recording has them. */
function clockRange(
  points: Stream,
  { startSec, endSec }: ComparisonSegment,
): readonly [start: number, end: number] | undefined {
  const { startIdx, endIdx } = findStreamIndicesForRange(points, startSec, endSec);
  const [start, end] = [points[startIdx]?.timestamp, points[endIdx]?.timestamp];
  // Both ends are needed. The test is against null, so a timestamp of 0 still counts.
  return start != null && end != null ? [start, end] : undefined;
}

interface AskedRange {
  workoutId: Id;
  userId: Id;
  points: Stream;
  segment: ComparisonSegment;
}

/** Of a segment, as the server reckons it; nothing where it has no figures. */
export async function readRangeMetrics({
  workoutId,
  userId,
  points,
  segment,
}: AskedRange): Promise<ComparisonMetrics | null> {
  const clock = clockRange(points, segment);
  // Without clock times the server can't be asked, and no request is made.
  if (!clock) return null;
  // A failed request is not caught here and rejects for the caller, unlike missing figures, which
  // give null.
  const answer = await ApiService.calculateSelectedRange(workoutId, userId, ...clock);
  const metrics = apiRangeToMetrics(extractSelectedRangeCalculation(answer));
  // Must come before the duration is filled in below, since a duration alone would make an empty
  // answer look like figures.
  if (comparisonMetricsAreEmpty(metrics)) return null;
  // If the server gives no duration, a segment from 600 to 900 s counts as 300 s; one whose end
  // lies before its start counts as 0.
  const durationSec = metrics.durationSec ?? Math.max(0, segment.endSec - segment.startSec);
  // The distance by the samples, handed to metresOf next to the server's own.
  const own = buildStreamMetrics(points, segment).distanceM ?? null;
  return { ...metrics, durationSec, distanceM: metresOf(metrics.distanceM, durationSec, own) };
}
