import { useEffect, useEffectEvent, useState } from 'react';
import { read } from '#/backend/api/read';
import { workoutOf } from '#/backend/api/workoutReads';
import { sameId } from '#/backend/store/ids';
import type { WorkoutRecord } from '#/backend/types';
import { useAppReturn } from '#/shell/requests/useSignals';
import { positiveNumber } from '#/workout-model/numbers';
import { zonesOf } from '#/workout-model/zones/athleteZones';
import { RecordingService } from '../engine/RecordingService';
import { buildWorkoutPlan } from '../plan/buildWorkoutPlan';
import { RecordingStorage } from '../storage/RecordingStorage';
import type { RecordingSport, WorkoutPlan } from '../types';
import { useIsUnderWay } from './useRecordingState';

interface Answer {
  plan: WorkoutPlan | null;
  loading: boolean;
  error: string;
}

const none: Answer = { plan: null, loading: false, error: '' };

async function readPlan(planned: WorkoutRecord, ownerId: number): Promise<WorkoutPlan> {
  const [workout, { zones }] = await Promise.all([
    read(workoutOf(planned.id)),
    read(zonesOf(ownerId)),
  ]);
  if (positiveNumber(workout.user_id) !== null && !sameId(workout.user_id, ownerId)) {
    throw new Error('Workout belongs to a different athlete');
  }
  return buildWorkoutPlan({ ...planned, ...workout }, ownerId, zones);
}

/** The planned workout in steps that can be followed; of a recording under way, its own. */
export function useWorkoutPlan(
  planned: WorkoutRecord | undefined,
  ownerId: number,
  onSport: (sport: RecordingSport) => void,
): Answer {
  const [answer, setAnswer] = useState<Answer>(none);
  const [attempt, setAttempt] = useState(0);
  const underWay = useIsUnderWay();
  useAppReturn(() => {
    if (answer.error) setAttempt(attempt + 1);
  });
  const follow = useEffectEvent((plan: WorkoutPlan) => {
    setAnswer({ ...none, plan });
    onSport(plan.sport);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: read anew with each attempt and after a recording
  useEffect(() => {
    let wanted = true;
    const { sessionId } = RecordingService.getState();
    if (sessionId) {
      const plan = RecordingStorage.getSession(sessionId)?.workout;
      if (plan) follow(plan);
      return undefined;
    }
    if (!planned) {
      setAnswer(none);
      return undefined;
    }
    setAnswer({ ...none, loading: true });
    readPlan(planned, ownerId).then(
      (plan) => wanted && follow(plan),
      (failure) => {
        const error = (failure as Error | undefined)?.message || 'Unable to load workout';
        if (wanted) setAnswer({ ...none, error });
      },
    );
    return () => {
      wanted = false;
    };
  }, [planned, ownerId, attempt, underWay]);
  return answer;
}
