import { useEffect, useMemo, useSyncExternalStore } from 'react';
import type { IgpConnectionState, SyncRecipient } from '#/shell/chrome/deviceConnections';
import { createIgpJob } from './igpJob';

/**
 * A user's bike computers. New files are uploaded for the recipient. Where the phone syncs them in
 * the background, that begins by itself if `automatic` is set.
 */
export function useIgpConnection(
  owner: number | null,
  automatic = true,
  recipient?: SyncRecipient,
): IgpConnectionState {
  const job = useMemo(() => createIgpJob(owner), [owner]);
  useEffect(() => {
    job.start();
    return job.end;
  }, [job]);
  useEffect(() => job.setRecipient(recipient), [job, recipient]);
  useEffect(() => job.setSelfStart(automatic), [job, automatic]);
  return useSyncExternalStore(job.subscribe, job.state);
}
