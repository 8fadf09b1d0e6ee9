import { useEffect, useMemo, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerField } from '#/backend/api/readers';
import { subscribeAthleteZones } from '#/backend/services/zonesCache';
import type { Id, ZoneSettings } from '#/backend/types';
import { buildIntensityThresholds } from './summary/metrics/intensityThresholds';
import type { WorkoutPeople } from './workoutPeople';

/** An athlete's zones, kept up to date; nothing where they can't be read. */
export function useAthleteZones(athleteId: Id | undefined) {
  const [answer, setAnswer] = useState<{ athleteId: Id; zones?: ZoneSettings }>();

  useEffect(() => {
    if (athleteId === undefined) return undefined;
    let newest = 0;
    const load = async () => {
      const number = (newest += 1);
      const answered = await ApiService.getAthleteZones(athleteId).catch(() => undefined);
      if (number !== newest) return;
      // Older ones are better than none.
      setAnswer((before) =>
        answered || before?.athleteId !== athleteId
          ? { athleteId, zones: answerField(answered, 'zones') }
          : before,
      );
    };
    void load();
    const stop = subscribeAthleteZones(athleteId, () => void load());
    return () => {
      newest = Number.NaN;
      stop();
    };
  }, [athleteId]);

  const known = answer?.athleteId === athleteId;
  return { zones: known ? answer?.zones : undefined, loading: athleteId !== undefined && !known };
}

/** What the targets of a workout are counted by: the zones of its owner, else his record. */
export function useOwnerThresholds({
  ownerId,
  trained,
}: Pick<WorkoutPeople, 'ownerId' | 'trained'>) {
  const { zones } = useAthleteZones(ownerId);
  return useMemo(() => buildIntensityThresholds(trained, zones), [trained, zones]);
}
