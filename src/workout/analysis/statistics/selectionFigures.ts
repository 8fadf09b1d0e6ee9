import type { MetricRange, MetricRanges, RangeCalculation } from '#/backend/types';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import { normalizeRangeDistanceToMeters } from '#/workout-model/streams/distance';
import { computeRangeStats } from '#/workout-model/streams/ranges';
import { runningSelectionMetrics, workoutSelectionStats } from '../ranges/selectionStats';
import type { SelectionRunningMetrics } from '../ranges/types';
import { lapDistanceM, lapDurationSec } from '../rows/laps';
import type { AnalysisSelection } from '../selection';

/** What is known of a stretch, by the phone and by the server. */
export interface SelectionFigures extends RangeCalculation {
  /** Seconds. */
  total_time: number;
  /** Metres. */
  distance?: number | null;
  min_max_avg: MetricRanges;
  running_metrics: SelectionRunningMetrics;
}

const known = <Fields extends object>(fields: Fields | null | undefined): Partial<Fields> =>
  Object.fromEntries(
    Object.entries(fields ?? {}).filter(([, value]) => value !== null && value !== undefined),
  ) as Partial<Fields>;

const hasValues = (range: MetricRange | null | undefined): boolean =>
  Object.values(range ?? {}).some((value) => serverNumber(value) !== null);

function secondsOf({ sourceItem }: AnalysisSelection): number | null {
  if (!sourceItem) return null;
  // The highest value of all lasts no time.
  if ('interval' in sourceItem) return sourceItem.interval;
  // As its row says: without the stops.
  return positiveNumber(sourceItem.total_timer_time) ?? positiveNumber(lapDurationSec(sourceItem));
}

/** Of the two readings of a server's distance the one that is nearer to the phone's own metres. */
export function metresOf(
  distance: RangeCalculation['distance'],
  seconds: number,
  own: number | null,
): number | null {
  if (own === null) return normalizeRangeDistanceToMeters(distance, seconds);
  const sent = positiveNumber(distance);
  if (sent === null) return own;
  return sent * Math.sqrt(1000) < own ? Math.round(sent * 1000) : sent;
}

/** The phone's figures of a stretch, under those that the server has reckoned. */
export function selectionFigures(
  selection: AnalysisSelection,
  calculation?: RangeCalculation,
): SelectionFigures {
  const { samples, start, end, sourceItem } = selection;
  const own = workoutSelectionStats(samples.points, start, end);
  const stats = computeRangeStats(samples.points, start, end);
  const seconds = secondsOf(selection) ?? own.total_time;
  const ranges = Object.entries(calculation?.min_max_avg ?? {}).filter(([, each]) =>
    hasValues(each),
  );
  const lap = sourceItem && !('interval' in sourceItem) ? sourceItem : undefined;
  return {
    ...own,
    ...known(calculation),
    min_max_avg: { ...own.min_max_avg, ...Object.fromEntries(ranges) },
    running_metrics: runningSelectionMetrics(calculation ?? {}, stats, samples.inSteps),
    total_time: seconds,
    distance:
      metresOf(calculation?.distance, seconds, own.distance ?? null) ?? (lap && lapDistanceM(lap)),
    tss: calculation?.tss ?? calculation?.tss_actual ?? lap?.tss ?? lap?.tss_actual,
  };
}
