import type { WorkoutRecord } from '#/backend/types';
import type { Stream } from '#/workout-model/streams/points';
import type { AlignedPoint } from './alignment';
import type { ComparisonMetrics } from './deltas';

/** All that is drawn of two workouts. */
export interface ComparisonStreams {
  /** What is shown: the whole workouts, or their segments. */
  streamA: Stream;
  streamB: Stream;
  fullStreamA: Stream;
  fullStreamB: Stream;
  aligned: readonly AlignedPoint[];
  metricsA: ComparisonMetrics;
  metricsB: ComparisonMetrics;
  /** The workouts' records, with what was measured in `details`; null until they are there. */
  detailA: WorkoutRecord | null;
  detailB: WorkoutRecord | null;
  loading: boolean;
  /** Says which workout couldn't be loaded; the other one is shown all the same. */
  error: string | null;
  retry: () => void;
  streamsReady: boolean;
  metricsLoading: boolean;
}
