import { useEffect, useMemo, useSyncExternalStore } from 'react';
import type { GarminConnectionState, SyncRecipient } from '#/shell/chrome/deviceConnections';
import { createGarminJob } from './garminJob';

/** A user's watches and bike computers. New files are uploaded for the recipient. */
export function useGarminDirectConnection(
  owner: number | null,
  recipient?: SyncRecipient,
  automatic = false,
): GarminConnectionState {
  const job = useMemo(() => createGarminJob(owner, automatic), [owner, automatic]);
  useEffect(() => {
    job.start();
    return job.end;
  }, [job]);
  useEffect(() => job.setRecipient(recipient), [job, recipient]);
  return useSyncExternalStore(job.subscribe, job.state);
}
