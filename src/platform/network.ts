import NetInfo, { type NetInfoState } from '@react-native-community/netinfo';
import { pause } from './after';
import { isAppActive, subscribeAppActive } from './appState';

export interface NetworkState {
  connected: boolean;
  /** Whether the server's side of the network answers; null while nobody knows. */
  reachable: boolean | null;
}

type Listener = (state: NetworkState) => void;

const LONGEST_ANSWER_MS = 15_000;
const RETRY_MS = 5000;
const CHECK_EVERY_MS = 60_000;

// The package's own check would go on all through a ride, and drain the phone in the pocket.
NetInfo.configure({ reachabilityShouldRun: () => false, useNativeReachability: false });

const listeners = new Set<{ tell: Listener }>();
let latest: NetworkState | null = null;
let connection: NetInfoState['type'] | null = null;
let stopHearing = () => {};
let check = () => {};

/** Android doesn't know its connection right after the start, and calls that unconnected. */
const read = ({ type }: NetInfoState): NetworkState => ({
  connected: type !== 'none',
  reachable: latest?.reachable ?? null,
});

function tell(state: NetworkState): void {
  latest = state;
  for (const listener of [...listeners]) listener.tell(state);
}

function hear(state: NetInfoState): void {
  if (state.type === connection) return;
  connection = state.type;
  const { connected, reachable } = read(state);
  // What didn't answer may do so over another connection.
  tell({ connected, reachable: reachable || null });
  check();
}

export function subscribeNetwork(listener: Listener): () => void {
  const entry = { tell: listener };
  listeners.add(entry);
  if (listeners.size === 1) stopHearing = NetInfo.addEventListener(hear);
  else if (latest) listener(latest);
  return () => {
    if (!listeners.delete(entry) || listeners.size > 0) return;
    stopHearing();
    latest = null;
    connection = null;
  };
}

export const fetchNetwork = async (): Promise<NetworkState> => read(await NetInfo.fetch());

/**
 * Asks this address whether the network carries anything, again and again while the app is in
 * front. Any answer will do, an error page too. It is the app's own server: where a foreign one is
 * filtered, that can't cut the app off. The answer ends it.
 */
export function probeReachability(url: string): () => void {
  /** Of the request or the pause after it. */
  let round: AbortController | null = null;

  async function ask(): Promise<void> {
    round?.abort();
    round = null;
    if (!latest?.connected || !isAppActive()) return;
    round = new AbortController();
    const { signal } = round;
    // Where the address leads to may be filtered, or down.
    const answer = fetch(url, { method: 'HEAD', redirect: 'manual', signal });
    const reachable = await Promise.race([
      answer.then(
        () => true,
        () => false,
      ),
      pause(LONGEST_ANSWER_MS, signal).then(() => false),
    ]);
    if (signal.aborted) return;
    if (reachable !== latest.reachable) tell({ ...latest, reachable });
    await pause(reachable ? CHECK_EVERY_MS : RETRY_MS, signal);
    if (!signal.aborted) void ask();
  }

  check = () => void ask();
  const stopFollowing = subscribeAppActive((active) => {
    if (active && !round) void ask();
  });
  return () => {
    stopFollowing();
    check = () => {};
    round?.abort();
  };
}
