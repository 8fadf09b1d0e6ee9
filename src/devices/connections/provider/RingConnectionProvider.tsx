/*
 * Gives the screens below it the device states, each in a context of its own. The states are held
 * here, while the jobs that fill them are loaded only once devices are wanted. DeviceJobs gets the
 * setters and stands beside the children, so its arrival doesn't mount the screens anew.
 */
import { type PropsWithChildren, useState } from 'react';
import {
  GarminConnection,
  type GarminConnectionState,
  IgpConnection,
  type IgpConnectionState,
  RingConnection,
  type RingConnectionState,
} from '#/shell/chrome/deviceConnections';
import { late } from '#/shell/late/late';
import { noRing } from '../ring/noRing';
import { useHubWanted } from './deviceHub';
import { useSyncPeople } from './syncPeople';

const DeviceJobs = late(
  async () => (await import('./DeviceJobs')).DeviceJobs,
  () => null,
);

/** There is some device, perhaps a ring. */
const ringToRecall: RingConnectionState = { ...noRing, recalled: false };

/** The account's devices, for all screens: a sync goes on wherever the user moves. */
export function RingConnectionProvider({ children }: PropsWithChildren) {
  const wanted = useHubWanted(useSyncPeople().owner);
  const [garmin, showGarmin] = useState<GarminConnectionState | null>(null);
  const [igp, showIgp] = useState<IgpConnectionState | null>(null);
  const [ring, showRing] = useState<RingConnectionState | null>(null);
  // Stands in until the jobs show a ring state of their own; while wanted is undefined, the
  // screens get null instead.
  const meanwhile = wanted ? ringToRecall : noRing;
  return (
    <GarminConnection value={garmin}>
      <IgpConnection value={igp}>
        <RingConnection value={ring ?? (wanted === undefined ? null : meanwhile)}>
          {wanted && <DeviceJobs showGarmin={showGarmin} showIgp={showIgp} showRing={showRing} />}
          {children}
        </RingConnection>
      </IgpConnection>
    </GarminConnection>
  );
}
