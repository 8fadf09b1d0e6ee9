/*
 * Ties a ring job to the life of a component: the memo builds it, the effect starts and ends it,
 * and the component renders from the job's own state.
 */
import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { subscribeAppReturn } from '#/backend/services/appReturn';
import type { Id } from '#/backend/types';
import { createRingTransport } from '#/devices/protocols/ring/transport';
import { subscribeAppFront } from '#/platform/appState';
import type { RingConnectionState } from '#/shell/chrome/deviceConnections';
import { createRingJob } from './ringJob';

/** A user's ring. With `reconnect` it is connected and read whenever the app comes to the front. */
export function useRingConnection(
  owner: Id | null,
  createTransport = createRingTransport,
  reconnect = true,
): RingConnectionState {
  // `createTransport` must keep its identity between renders: a new function makes a new job and
  // ends the running one.
  const job = useMemo(
    () => createRingJob(owner, createTransport, reconnect),
    [owner, createTransport, reconnect],
  );
  useEffect(() => {
    job.start();
    const stops = [subscribeAppFront(job.returned), subscribeAppReturn(job.sendAgain)];
    return () => {
      for (const stop of stops) stop();
      job.end();
    };
  }, [job]);
  return useSyncExternalStore(job.subscribe, job.state);
}
