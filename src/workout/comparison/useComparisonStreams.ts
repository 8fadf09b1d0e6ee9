import { useState } from 'react';
import type { Id, WorkoutRecord } from '#/backend/types';
import { localeValue, t } from '#/locale/translate';
import { useAnswer } from '#/shell/requests/useAnswer';
import type { Stream } from '#/workout-model/streams/points';
import { sliceStreamByTime } from './alignment';
import type { ComparisonMetrics } from './deltas';
import type { LoadedWorkout } from './loadWorkout';
import { buildStreamMetrics, fullWorkoutMetrics, readRangeMetrics } from './metrics';
import type { ComparisonSession } from './session';
import { type ComparedSide, comparedSides } from './sides';
import { useLoadedWorkouts } from './useLoadedWorkouts';

/** All that is drawn of two workouts. */
export interface ComparisonStreams {
  /** What is shown: the whole workouts, or their segments. */
  streamA: Stream;
  streamB: Stream;
  metricsA: ComparisonMetrics;
  metricsB: ComparisonMetrics;
  /** The workouts' records, with what was measured in `details`; null until they are there. */
  detailA: WorkoutRecord | null;
  detailB: WorkoutRecord | null;
  loading: boolean;
  /** Says which workout couldn't be loaded; the other one is shown all the same. */
  error: string | null;
  retry: () => void;
  metricsLoading: boolean;
}

const NO_STREAM: Stream = [];

const sideKey = ({ id, segment }: ComparedSide): string => JSON.stringify([id, segment]);

/**
 * The figures of one side. Those of a whole workout are in its record; of a segment the phone's own
 * stand until the server has been asked, which happens only when the user wants it.
 */
function useSideMetrics(
  side: ComparedSide,
  loaded: LoadedWorkout | undefined,
  askedAt: number | undefined,
): { metrics: ComparisonMetrics; loading: boolean } {
  const { id, owner, segment } = side;
  const { workout = null, pts = NO_STREAM } = loaded ?? {};
  const about = sideKey(side);
  const isAsked = askedAt !== undefined && segment !== null && owner && pts.length > 0;
  const { data, loading } = useAnswer({
    ask: isAsked ? `${askedAt} ${about}` : undefined,
    about,
    read: () =>
      readRangeMetrics({
        workoutId: id as number,
        userId: owner as Id,
        points: pts,
        segment: segment as NonNullable<typeof segment>,
      }),
  });
  if (!segment) return { metrics: fullWorkoutMetrics(workout), loading: false };
  return { metrics: data ?? buildStreamMetrics(pts, segment), loading };
}

function shownOf({ segment }: ComparedSide, loaded: LoadedWorkout | undefined): Stream {
  const { pts = NO_STREAM } = loaded ?? {};
  return segment ? sliceStreamByTime(pts, segment.startSec, segment.endSec) : pts;
}

/**
 * Loads what a comparison shows. `compareTick` counts how often the user has asked for it: each time
 * the server reckons the segments, and what is out of date is read again.
 */
export function useComparisonStreams(
  session: ComparisonSession,
  fallbackUserId: Id | null | undefined,
  compareTick: number,
): ComparisonStreams {
  const { a, b } = comparedSides(session, fallbackUserId);
  const [asked, setAsked] = useState({ tick: 0, sides: [''] });
  if (asked.tick !== compareTick) {
    setAsked({ tick: compareTick, sides: [sideKey(a), sideKey(b)] });
  }
  const turn = compareTick;
  const [loadedA, loadedB] = useLoadedWorkouts({ ...a, turn }, { ...b, turn });
  const askedAt = (side: ComparedSide) =>
    asked.tick > 0 && asked.sides.includes(sideKey(side)) ? asked.tick : undefined;
  const metricsA = useSideMetrics(a, loadedA.loaded, askedAt(a));
  const metricsB = useSideMetrics(b, loadedB.loaded, askedAt(b));

  const failures = [
    loadedA.error !== undefined && t('native.n5290cfd05614'),
    loadedB.error !== undefined && t('native.n572a7e21aa9c'),
  ].filter(Boolean);
  return {
    streamA: shownOf(a, loadedA.loaded),
    streamB: shownOf(b, loadedB.loaded),
    metricsA: metricsA.metrics,
    metricsB: metricsB.metrics,
    detailA: loadedA.loaded?.workout ?? null,
    detailB: loadedB.loaded?.workout ?? null,
    loading: loadedA.loading || loadedB.loading,
    error:
      failures.length > 0
        ? `${failures.join(localeValue('، ', ', '))}: ${t('native.n52a856081f5c')}`
        : null,
    retry() {
      if (loadedA.error) loadedA.retry();
      if (loadedB.error) loadedB.retry();
    },
    metricsLoading: metricsA.loading || metricsB.loading,
  };
}
