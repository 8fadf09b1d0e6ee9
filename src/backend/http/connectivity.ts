import { probeReachability, subscribeNetwork } from '#/platform/network';
import { BASE_HOST } from '../config';

let knownOffline = false;

/** Follows the phone's connection; until the first report, and after the stop, it counts as online. */
export function startConnectivityMonitoring(): () => void {
  if (BASE_HOST) probeReachability(BASE_HOST);
  const stop = subscribeNetwork(({ connected, reachable }) => {
    knownOffline = !connected || reachable === false;
  });
  return () => {
    stop();
    knownOffline = false;
  };
}

export const isDefinitelyOffline = (): boolean => knownOffline;

/** Fails when a request has no chance, so that nobody waits for its time-out. */
export async function requireConnection(): Promise<void> {
  if (knownOffline) throw Object.assign(new Error('offline'), { code: 'ERR_NETWORK' });
}
