import { ApiService } from '#/backend/api/apiService';
import { answerRecord, recordsOf } from '#/backend/api/readers';
import type { Id } from '#/backend/types';
import { useAnswer } from '#/shell/requests/useAnswer';
import { useRead } from '#/shell/requests/useRead';
import { zonesOf } from '#/workout-model/zones/athleteZones';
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
  const zones = useRead(athleteId ? zonesOf(athleteId) : undefined, refreshKey);
  const running = useAnswer({
    ask: athleteId === undefined ? undefined : `${athleteId} ${refreshKey}`,
    about: String(athleteId),
    athleteId,
    ofRevision: refreshKey !== undefined,
    read: () => readRunning(Number(athleteId)),
  });
  return {
    ...readinessThresholds(zones.data?.zones, running.data),
    estimate: estimateRunningThresholdPace(running.data),
    /** More may still come. */
    due: zones.loading || running.loading,
  };
}
