import { streamOf } from '../data/statistics.ts';
import { perform } from '../data/tracks.ts';
import { ATHLETE } from './rides.ts';
import { evenRide, type Ride } from './sensors.ts';

export interface RideSecond extends Ride {
  latitude: number;
  longitude: number;
}

/** Twenty minutes around a lake with hard and easy stretches, second by second. */
function rideAround(): RideSecond[] {
  const stretches = Array.from({ length: 20 }, (_, minute) => ({
    seconds: 60,
    effort: minute % 2 ? 1.05 : 0.6,
    intensityClass: 'active',
  }));
  const track = perform('bike', stretches, 1);
  return streamOf({ track, scale: ATHLETE, startsAt: 0, loop: 1 }).map((second) => ({
    pulse: second.heart_rate ?? 0,
    watts: second.power ?? 0,
    cadence: second.cadence ?? 0,
    kmh: second.speed ?? 0,
    latitude: second.position_lat ?? 0,
    longitude: second.position_long ?? 0,
  }));
}

/**
 * What the sensors around the web preview tell: an even ride, until a test begins this one and moves
 * its browser along.
 */
export function createPlayedRide() {
  const even = evenRide();
  let seconds: RideSecond[] = [];
  let begunAt = 0;
  const now = (): Ride => seconds[Math.floor((Date.now() - begunAt) / 1000)] ?? even;
  const ride: Ride = {
    get pulse() {
      return now().pulse;
    },
    get watts() {
      return now().watts;
    },
    get cadence() {
      return now().cadence;
    },
    get kmh() {
      return now().kmh;
    },
  };
  return {
    ride,
    begin(): RideSecond[] {
      seconds = rideAround();
      begunAt = Date.now();
      return seconds;
    },
  };
}
