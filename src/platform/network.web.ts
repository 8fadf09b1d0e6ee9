/*
 * Reads navigator.onLine once on subscribing and again at each online or offline event, so a
 * listener has its first state before subscribeNetwork returns.
 */
import type { NetworkState } from './network';

/** Browsers say themselves whether they are online. */
export const probeReachability = (_url: string) => (): void => {};

/**
 * Only an explicit false counts as offline, so a missing navigator reads as connected.
 */
const read = (): NetworkState => ({
  connected: globalThis.navigator?.onLine !== false,
  reachable: null,
});

export function subscribeNetwork(listener: (state: NetworkState) => void): () => void {
  const report = () => listener(read());
  globalThis.addEventListener?.('online', report);
  globalThis.addEventListener?.('offline', report);
  report();
  return () => {
    globalThis.removeEventListener?.('online', report);
    globalThis.removeEventListener?.('offline', report);
  };
}

export const fetchNetwork = async (): Promise<NetworkState> => read();
