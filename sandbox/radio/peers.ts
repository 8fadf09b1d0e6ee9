import type { Peer } from './peer.ts';
import { strap } from './sensors.ts';

/** The devices around the web preview. */
export const samplePeers = (): Peer[] => [strap()];
