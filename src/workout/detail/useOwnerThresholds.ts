import { useMemo } from 'react';
import { useRead } from '#/shell/requests/useRead';
import { buildIntensityThresholds } from '#/workout-model/targets/intensityThresholds';
import { zonesOf } from '#/workout-model/zones/athleteZones';
import type { WorkoutPeople } from './workoutPeople';

/** What the targets of a workout are counted by: the zones of its owner, else his record. */
export function useOwnerThresholds({
  ownerId,
  trained,
}: Pick<WorkoutPeople, 'ownerId' | 'trained'>) {
  const { data } = useRead(ownerId ? zonesOf(ownerId) : undefined);
  return useMemo(() => buildIntensityThresholds(trained, data?.zones), [trained, data]);
}
