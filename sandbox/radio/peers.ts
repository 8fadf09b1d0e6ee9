import { olderBikeComputer } from './igpsport/splitFrames.ts';
import { bikeComputer } from './igpsport/wholeFrames.ts';
import type { Peer } from './peer.ts';
import { evenRide, powerMeter, speedSensor, strap } from './sensors.ts';

/** The devices around the web preview. */
export function samplePeers(): Peer[] {
  const ride = evenRide();
  return [strap(ride), powerMeter(ride), speedSensor(ride), bikeComputer(), olderBikeComputer()];
}
