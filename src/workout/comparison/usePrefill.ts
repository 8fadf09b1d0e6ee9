import { useEffect, useEffectEvent, useState } from 'react';
import { read } from '#/backend/api/read';
import { workoutOf } from '#/backend/api/workoutReads';
import type { Id } from '#/backend/types';
import { useAnswer } from '#/shell/requests/useAnswer';
import type { ComparisonWorkoutSummary } from './session';
import { workoutToSummary } from './summary';

/**
 * Fills a slot once with the workout that a comparison was opened with, unless the user was quicker:
 * whoever changes the slot calls `drop`.
 */
export function usePrefill(
  workoutId: Id | undefined,
  owner: Id | null | undefined,
  fill: (workout: ComparisonWorkoutSummary) => void,
) {
  const [awaited, setAwaited] = useState(workoutId);
  const { data, loading } = useAnswer({
    ask: awaited === undefined ? undefined : String(awaited),
    read: async (signal) => {
      const workout = await read(workoutOf(awaited as Id), { signal });
      const userId = workout.user_id ?? owner;
      if (!userId) throw new Error('The workout is nobody’s');
      return workoutToSummary(workout, userId);
    },
  });
  const drop = () => setAwaited(undefined);
  const arrive = useEffectEvent((workout: ComparisonWorkoutSummary) => {
    fill(workout);
    drop();
  });
  useEffect(() => {
    if (data) arrive(data);
  }, [data]);
  return { loading, drop };
}
