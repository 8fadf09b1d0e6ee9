/*
 * Gathers the simulated devices of the web preview in one list. The three sensors are given the
 * same ride, so they tell of the same effort; the other devices don't receive it.
 */
import { newerWatch } from './garmin/newerWatch.ts';
import { olderWatch } from './garmin/olderWatch.ts';
import { olderBikeComputer } from './igpsport/splitFrames.ts';
import { bikeComputer } from './igpsport/wholeFrames.ts';
import type { Peer } from './peer.ts';
import { ring } from './ring/ring.ts';
import { evenRide, powerMeter, speedSensor, strap } from './sensors.ts';

/** The devices around the web preview. */
export function samplePeers(ride = evenRide()): Peer[] {
  const sensors = [strap(ride), powerMeter(ride), speedSensor(ride)];
  return [...sensors, bikeComputer(), olderBikeComputer(), olderWatch(), newerWatch(), ring()];
}
