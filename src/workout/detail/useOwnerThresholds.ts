import { useCallback, useEffect, useMemo, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerField } from '#/backend/api/readers';
import { subscribeAthleteZones } from '#/backend/services/zonesCache';
import type { Id, ZoneSettings } from '#/backend/types';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { useAppReturn } from '#/shell/requests/useSignals';
import { buildIntensityThresholds } from './summary/metrics/intensityThresholds';
import type { WorkoutPeople } from './workoutPeople';

/** An athlete's zones, kept up to date; nothing where they can't be read. */
export function useAthleteZones(athleteId: Id | undefined) {
  const [answer, setAnswer] = useState<{ athleteId: Id; zones?: ZoneSettings }>();
  const { startRead } = useRequestGuard(athleteId);

  const load = useCallback(async () => {
    if (athleteId === undefined) return;
    const { isCurrent } = startRead();
    const answered = await ApiService.getAthleteZones(athleteId).catch(() => undefined);
    if (!isCurrent()) return;
    // Older ones are better than none.
    setAnswer((before) =>
      answered || before?.athleteId !== athleteId
        ? { athleteId, zones: answerField(answered, 'zones') }
        : before,
    );
  }, [athleteId, startRead]);
  useEffect(() => {
    void load();
    return athleteId === undefined
      ? undefined
      : subscribeAthleteZones(athleteId, () => void load());
  }, [athleteId, load]);

  const known = answer?.athleteId === athleteId;
  const zones = known ? answer?.zones : undefined;
  useAppReturn(() => {
    if (!zones) void load();
  });
  return { zones, loading: athleteId !== undefined && !known };
}

/** What the targets of a workout are counted by: the zones of its owner, else his record. */
export function useOwnerThresholds({
  ownerId,
  trained,
}: Pick<WorkoutPeople, 'ownerId' | 'trained'>) {
  const { zones } = useAthleteZones(ownerId);
  return useMemo(() => buildIntensityThresholds(trained, zones), [trained, zones]);
}
