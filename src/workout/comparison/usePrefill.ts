import { useEffect, useEffectEvent, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import type { Id } from '#/backend/types';
import { useAnswer } from '#/shell/requests/useAnswer';
import { unwrapWorkout } from './details';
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
      const workout = unwrapWorkout(await ApiService.getWorkoutDay(awaited as Id, { signal }));
      const userId = workout?.user_id ?? owner;
      if (!workout || !userId) throw new Error('The answer has no workout');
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
