import { useMemo } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerList } from '#/backend/api/readers';
import { useToday } from '#/backend/services/appReturn';
import type { Id } from '#/backend/types';
import { addDays } from '#/locale/serverDay';
import { useAnswer } from '#/shell/requests/useAnswer';
import { fitnessProgress, RAMP_WINDOWS } from './fitnessRamp';
import { requiredList } from './requiredList';

/** A week more than the longest stretch: the server may not have reckoned the last days yet. */
const DAYS = Math.max(...RAMP_WINDOWS) + 7;
const COPY = 'ramp';

/** How an athlete's fitness changes, by the calendar of the last weeks. */
export function useFitnessRamp(athleteId: Id | null | undefined, refreshKey: number) {
  const today = useToday();
  const { data, error, loading, retry } = useAnswer({
    ask: athleteId ? `${athleteId} ${today} ${refreshKey}` : undefined,
    about: String(athleteId),
    ofRevision: true,
    read: async () =>
      requiredList(
        await ApiService.getCalenderEvents(Number(athleteId), addDays(today, -DAYS), today, {
          copy: COPY,
          force: refreshKey > 0,
        }),
      ),
  });
  const kept = useMemo(
    () => (athleteId ? answerList(ApiService.keptCalendar(athleteId, COPY)) : []),
    [athleteId],
  );
  const days = data ?? kept;
  const progress = useMemo(() => fitnessProgress(days, today), [days, today]);
  return { progress, error, loading: loading && days.length === 0, retry };
}
