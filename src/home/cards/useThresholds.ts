import { useMemo } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerField, answerRecord, recordsOf } from '#/backend/api/readers';
import type { Id } from '#/backend/types';
import { useAnswer } from '#/shell/requests/useAnswer';
import {
  estimateRunningThresholdPace,
  type RunningEfforts,
  readinessThresholds,
} from './thresholds';

async function readRunning(athleteId: Id): Promise<RunningEfforts> {
  const running: RunningEfforts =
    answerRecord(await ApiService.getRunningProfile(athleteId, { period: '90d' })) ?? {};
  return { ...running, profile: recordsOf(running.profile) };
}

/** What an athlete trains by. Whatever can't be read is left out without a word. */
export function useThresholds(athleteId: Id | undefined, refreshKey: number | undefined) {
  const question = {
    ask: athleteId === undefined ? undefined : `${athleteId} ${refreshKey}`,
    about: String(athleteId),
    athleteId,
    ofRevision: refreshKey !== undefined,
  };
  const zones = useAnswer({
    ...question,
    read: async () =>
      answerField(await ApiService.getAthleteZones(Number(athleteId)), 'zones') ?? {},
  });
  const running = useAnswer({ ...question, read: () => readRunning(Number(athleteId)) });
  const kept = useMemo(
    () =>
      athleteId === undefined
        ? undefined
        : answerField(ApiService.keptAthleteZones(athleteId), 'zones'),
    [athleteId],
  );
  return {
    ...readinessThresholds(zones.data ?? kept, running.data),
    estimate: estimateRunningThresholdPace(running.data),
    /** More may still come. */
    due: zones.loading || running.loading,
  };
}
