import { t } from '#/locale/translate';
import { probeReachability, subscribeNetwork } from '#/platform/network';
import { BASE_HOST } from '../config';

let knownOffline = false;
const waiting = new Set<() => void>();

/** Follows the phone's connection; until the first report, and after the stop, it counts as online. */
export function startConnectivityMonitoring(): () => void {
  const stopProbe = BASE_HOST ? probeReachability(BASE_HOST) : undefined;
  const stop = subscribeNetwork(({ connected, reachable }) => {
    const wasOffline = knownOffline;
    knownOffline = !connected || reachable === false;
    if (wasOffline && !knownOffline) for (const listener of [...waiting]) listener();
  });
  return () => {
    stop();
    stopProbe?.();
    knownOffline = false;
  };
}

/** Calls back when the network is there again and requests are let through. */
export function subscribeReconnection(listener: () => void): () => void {
  waiting.add(listener);
  return () => void waiting.delete(listener);
}

export const isDefinitelyOffline = (): boolean => knownOffline;

/** Fails when a request has no chance, so that nobody waits for its time-out. */
export async function requireConnection(): Promise<void> {
  if (!knownOffline) return;
  throw Object.assign(new Error(t('uiStates.connectionBody')), { code: 'ERR_NETWORK' });
}
