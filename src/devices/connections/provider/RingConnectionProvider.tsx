import { lazy, type PropsWithChildren, Suspense, useState } from 'react';
import {
  GarminConnection,
  type GarminConnectionState,
  IgpConnection,
  type IgpConnectionState,
  RingConnection,
  type RingConnectionState,
} from '#/shell/chrome/deviceConnections';
import { useHubWanted } from './deviceHub';
import { useSyncPeople } from './syncPeople';

const DeviceJobs = lazy(async () => ({ default: (await import('./DeviceJobs')).DeviceJobs }));

/** The account's devices, for all screens: a sync goes on wherever the user moves. */
export function RingConnectionProvider({ children }: PropsWithChildren) {
  const wanted = useHubWanted(useSyncPeople().owner);
  const [garmin, showGarmin] = useState<GarminConnectionState | null>(null);
  const [igp, showIgp] = useState<IgpConnectionState | null>(null);
  const [ring, showRing] = useState<RingConnectionState | null>(null);
  return (
    <GarminConnection value={garmin}>
      <IgpConnection value={igp}>
        <RingConnection value={ring}>
          {wanted && (
            <Suspense fallback={null}>
              <DeviceJobs showGarmin={showGarmin} showIgp={showIgp} showRing={showRing} />
            </Suspense>
          )}
          {children}
        </RingConnection>
      </IgpConnection>
    </GarminConnection>
  );
}
