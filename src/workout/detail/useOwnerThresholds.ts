import { useEffect, useMemo, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerField } from '#/backend/api/readers';
import { subscribeAthleteZones } from '#/backend/services/zonesCache';
import type { ZoneSettings } from '#/backend/types';
import { buildIntensityThresholds } from './summary/metrics/intensityThresholds';
import type { WorkoutPeople } from './workoutPeople';

/** What the targets of a workout are counted by: the zones of its owner, else his record. */
export function useOwnerThresholds({ ownerId, trained }: WorkoutPeople) {
  const [answer, setAnswer] = useState<{ ownerId: number; zones?: ZoneSettings }>();

  useEffect(() => {
    if (ownerId === undefined) return undefined;
    let left = false;
    const load = async () => {
      // Without them the record of the owner has to do.
      const answered = await ApiService.getAthleteZones(ownerId).catch(() => undefined);
      if (answered && !left) setAnswer({ ownerId, zones: answerField(answered, 'zones') });
    };
    void load();
    const stop = subscribeAthleteZones(ownerId, () => void load());
    return () => {
      left = true;
      stop();
    };
  }, [ownerId]);

  const zones = answer?.ownerId === ownerId ? answer?.zones : undefined;
  return useMemo(() => buildIntensityThresholds(trained, zones), [trained, zones]);
}
