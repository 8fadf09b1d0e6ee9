import { useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerRecord } from '#/backend/api/readers';
import { useToday } from '#/backend/services/appReturn';
import { useAnswer } from '#/shell/requests/useAnswer';
import { type AthleteToday, readAthletesToday } from './athleteToday';

/**
 * How a coach's athletes are today. What is known of the day stays until something newer comes; a new
 * token asks again.
 */
export function useAthletesToday(refreshToken: number) {
  const day = useToday();
  const [known, setKnown] = useState<{ day: string; athletes: Map<number, AthleteToday> }>();
  const { error, retry } = useAnswer({
    ask: `${day} ${refreshToken}`,
    ofRevision: true,
    read: async (signal) => {
      const answer = await ApiService.getCoachDashboardOverview(null, { signal });
      if (!signal.aborted) setKnown({ day, athletes: readAthletesToday(answerRecord(answer)) });
    },
  });
  const athletes = known?.day === day ? known.athletes : undefined;
  return { athletes, failed: error !== undefined && !athletes, retry };
}
