import { useEffect, useState } from 'react';
import { answerList } from '#/backend/api/readers';
import type { Id, WorkoutRecord } from '#/backend/types';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import type { OutcomeApi } from './useOutcomeReport';

/** Typing goes on for a moment after each letter. */
const PAUSE_MS = 200;

interface Search {
  state: 'loading' | 'failed' | 'done';
  activities: WorkoutRecord[];
}

/** The recorded activities that a workout can be linked to. Another `attempt` asks again. */
export function useActivities(api: OutcomeApi, workoutId: Id, text: string, attempt: number) {
  const { startRead } = useRequestGuard(workoutId);
  const [search, setSearch] = useState<Search>({ state: 'loading', activities: [] });

  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt asks again
  useEffect(() => {
    const { isCurrent } = startRead();
    setSearch(({ activities }) => ({ state: 'loading', activities }));
    const timer = setTimeout(async () => {
      try {
        const answer = await api.getWorkoutOutcomeActivities(workoutId, text);
        if (isCurrent()) setSearch({ state: 'done', activities: answerList(answer, 'activities') });
      } catch (failure) {
        const left = await leaveEndedSession(failure);
        if (!left && isCurrent()) setSearch({ state: 'failed', activities: [] });
      }
    }, PAUSE_MS);
    return () => clearTimeout(timer);
  }, [api, startRead, workoutId, text, attempt]);

  return search;
}
