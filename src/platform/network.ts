import NetInfo, { type NetInfoState } from '@react-native-community/netinfo';

export interface NetworkState {
  connected: boolean;
  /** Whether the server's side of the network answers; null while nobody knows. */
  reachable: boolean | null;
}

const read = (state: NetInfoState): NetworkState => ({
  connected: state.isConnected !== false,
  // Before the phone knows its connection, reachability is reported as false.
  reachable: state.isConnected === null ? null : state.isInternetReachable,
});

/** Reachability is asked of this address, so that a filtered foreign one can't cut the app off. */
export function probeReachability(url: string): void {
  NetInfo.configure({
    reachabilityUrl: url,
    reachabilityMethod: 'HEAD',
    // Any answer will do, an error page too: the network carried it.
    reachabilityTest: async () => true,
    useNativeReachability: false,
  });
}

export function subscribeNetwork(listener: (state: NetworkState) => void): () => void {
  return NetInfo.addEventListener((state) => listener(read(state)));
}

export const fetchNetwork = async (): Promise<NetworkState> => read(await NetInfo.fetch());
