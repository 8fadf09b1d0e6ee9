import { useState } from 'react';
import type { ServerDay } from '#/locale/serverDay';
import { useAnswer } from '#/shell/requests/useAnswer';
import type { HealthMetric } from './healthMetrics';
import { fetchHealthTrends, type HealthTrendsReply } from './healthTrends';
import { type HealthSourcePreferences, useSourceChoices } from './sourceChoices';

export interface HealthHistoryState {
  /** Of the window asked for, and of nobody else. */
  data: HealthTrendsReply | null;
  /** Also while newer data are on their way. */
  loading: boolean;
  error: boolean;
  preferences: HealthSourcePreferences;
  /** The stored choices are known, or were given up on. */
  preferencesReady: boolean;
  /** They couldn't be read, or the last one not be written. */
  saveError: boolean;
  choose: (metric: HealthMetric, id: string) => void;
  refresh: () => void;
}

/** A user's health series of some days, and the sources he has chosen for them. */
export function useHealthHistory(
  owner: number | undefined,
  from: ServerDay,
  to: ServerDay,
): HealthHistoryState {
  const [requests, setRequests] = useState(0);
  const answer = useAnswer({
    ask: owner === undefined ? undefined : `${owner}:${from}:${to}`,
    athleteId: owner,
    async read(signal) {
      setRequests((running) => running + 1);
      try {
        return await fetchHealthTrends(from, to, signal);
      } finally {
        setRequests((running) => running - 1);
      }
    },
  });
  return {
    data: answer.data ?? null,
    loading: answer.loading || (owner !== undefined && requests > 0),
    error: answer.error !== undefined,
    refresh: answer.retry,
    ...useSourceChoices(owner),
  };
}
