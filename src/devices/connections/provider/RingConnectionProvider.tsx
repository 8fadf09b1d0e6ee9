import { type PropsWithChildren, useCallback, useEffect, useState } from 'react';
import {
  GarminConnection,
  type GarminConnectionState,
  IgpConnection,
  type IgpConnectionState,
  RingConnection,
  type RingConnectionState,
} from '#/shell/chrome/deviceConnections';
import { useAppReturn } from '#/shell/requests/useSignals';
import { noRing } from '../ring/noRing';
import { useHubWanted } from './deviceHub';
import { useSyncPeople } from './syncPeople';

const nothing = () => undefined;

/** The account's devices, for all screens: a sync goes on wherever the user moves. */
export function RingConnectionProvider({ children }: PropsWithChildren) {
  const wanted = useHubWanted(useSyncPeople().owner);
  const [garmin, showGarmin] = useState<GarminConnectionState | null>(null);
  const [igp, showIgp] = useState<IgpConnectionState | null>(null);
  const [ring, showRing] = useState<RingConnectionState | null>(null);
  const [code, setCode] = useState<typeof import('./DeviceJobs')>();
  const load = useCallback(() => {
    // No screen may fail for them: a browser without a network fetches them once it is back.
    if (wanted && !code) import('./DeviceJobs').then(setCode, nothing);
  }, [wanted, code]);
  useEffect(load, [load]);
  useAppReturn(load);
  return (
    <GarminConnection value={garmin}>
      <IgpConnection value={igp}>
        <RingConnection value={ring ?? (wanted === false ? noRing : null)}>
          {code && <code.DeviceJobs {...{ showGarmin, showIgp, showRing }} />}
          {children}
        </RingConnection>
      </IgpConnection>
    </GarminConnection>
  );
}
