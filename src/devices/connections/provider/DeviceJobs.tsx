/*
 * Runs the connection hooks of the device families in components that draw nothing. Each job
 * passes its newest state up through its `show` callback, and a further component feeds the
 * account's states of all three to the automatic sync. Who is signed in, and for whom files are
 * meant, comes from `useSyncPeople`.
 */
import { memo, useLayoutEffect } from 'react';
import {
  type GarminConnectionState,
  type IgpConnectionState,
  type RingConnectionState,
  useAccountGarmin,
  useAccountIgp,
  useAccountRing,
} from '#/shell/chrome/deviceConnections';
import { useGarminDirectConnection } from '../sync/useGarminDirectConnection';
import { useIgpConnection } from '../sync/useIgpConnection';
import { isOwnSync, useSyncPeople } from './syncPeople';
import { useDeviceAutoSync } from './useDeviceAutoSync';
import { useRingConnection } from './useRingConnection';

/**
 * These callbacks should keep their identity: a new one gets past `memo` and makes that family's
 * effect report again.
 */
interface DeviceJobsProps {
  showGarmin(state: GarminConnectionState): void;
  showIgp(state: IgpConnectionState): void;
  showRing(state: RingConnectionState): void;
}

/** One job for each family of devices, apart, so that the progress of one leaves the others alone. */
export const DeviceJobs = memo(function DeviceJobs(props: DeviceJobsProps) {
  return (
    <>
      <GarminJob show={props.showGarmin} />
      <IgpJob show={props.showIgp} />
      <RingJob show={props.showRing} />
      <DeviceAutoSync />
    </>
  );
});

interface JobProps<State> {
  show(state: State): void;
}

const GarminJob = memo(function GarminJob({ show }: JobProps<GarminConnectionState>) {
  const { owner, recipient, isAthlete } = useSyncPeople();
  const state = useGarminDirectConnection(owner, recipient, isAthlete);
  // A layout effect reports the state before the screen is painted, so what others show of it
  // doesn't lag a frame behind.
  useLayoutEffect(() => show(state), [show, state]);
  return null;
});

const IgpJob = memo(function IgpJob({ show }: JobProps<IgpConnectionState>) {
  const people = useSyncPeople();
  // False for an athlete, and for a coach while the files would go to somebody else's calendar.
  const startsItself = !people.isAthlete && isOwnSync(people);
  const state = useIgpConnection(people.owner, startsItself, people.recipient);
  useLayoutEffect(() => show(state), [show, state]);
  return null;
});

const RingJob = memo(function RingJob({ show }: JobProps<RingConnectionState>) {
  const { owner, isAthlete } = useSyncPeople();
  const state = useRingConnection(owner, undefined, !isAthlete);
  useLayoutEffect(() => show(state), [show, state]);
  return null;
});

function DeviceAutoSync() {
  const { owner, isAthlete } = useSyncPeople();
  // Reading the three states in a component of its own keeps a change in one from rendering the
  // jobs again.
  useDeviceAutoSync(owner, isAthlete, useAccountGarmin(), useAccountIgp(), useAccountRing());
  return null;
}
