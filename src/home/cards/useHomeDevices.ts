import { useEffect, useState } from 'react';
import { useToday } from '#/backend/services/appReturn';
import { sameId } from '#/backend/store/ids';
import { useAppSelector } from '#/backend/store/store';
import type { Athlete, AthleteHomeSnapshot, Id } from '#/backend/types';
import type { RingHistory } from '#/devices/protocols/ring/history';
import { athleteRecord } from '#/shell/chrome/athleteRecord';
import { useAccountRing } from '#/shell/chrome/deviceConnections';
import {
  type DeviceObservation,
  type HomeDeviceState,
  homeDeviceState,
  withRing,
} from './homeDevices';

/** The devices and accounts that feed an athlete's home, the user's own ring included. */
export function useHomeDevices(
  athleteId: Id | null | undefined,
  devices: AthleteHomeSnapshot['devices'],
  athleteSnapshot?: Athlete | null,
): HomeDeviceState {
  const userId = useAppSelector(({ Me }) => Me?.user?.id);
  const flags = useAppSelector((state) =>
    athleteRecord(state, athleteId, athleteSnapshot),
  )?.connected_apps;
  const ring = useAccountRing();
  const saved = sameId(userId, athleteId) ? ring?.saved : undefined;
  const history = ring?.history;
  const isOwn = saved?.id === history?.deviceId;
  const sleep = useRingSleep(isOwn ? history : undefined);
  return withRing(
    homeDeviceState(devices, athleteId, flags ?? {}),
    saved ? { provider: 'ring', device_name: saved.name, sleep } : undefined,
  );
}

const loadReader = () => import('./ringSleep');

/** The last night that a ring has recorded. What reads it is loaded for those who have a ring. */
function useRingSleep(history: RingHistory | null | undefined): DeviceObservation | undefined {
  const today = useToday();
  const [read, setRead] = useState<{ history: RingHistory; sleep?: DeviceObservation }>();
  // biome-ignore lint/correctness/useExhaustiveDependencies: another day has other nights
  useEffect(() => {
    if (!history) return undefined;
    let isWanted = true;
    loadReader().then(
      ({ lastRingSleep }) => isWanted && setRead({ history, sleep: lastRingSleep(history) }),
      // Without its code the ring stands there without a night.
      () => undefined,
    );
    return () => {
      isWanted = false;
    };
  }, [history, today]);
  return read && read.history === history ? read.sleep : undefined;
}
