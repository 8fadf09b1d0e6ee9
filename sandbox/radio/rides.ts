import { activityFile, readFit } from '../data/fit.ts';
import { perform } from '../data/tracks.ts';

export interface RecordedRide {
  /** Unix seconds. */
  startsAt: number;
  file: Uint8Array;
}

/** Seconds from 1970 to where the clocks of sports devices start. */
const EPOCH = 631_065_600;
const PLAN = 5;

const HOUR_S = 3600;
const BIKE = 2;
/** What the threshold of whoever rides here is. */
export const ATHLETE = {
  power: 235,
  heart_rate: 168,
  speed: 31,
  cadence: 1,
  elevation_gain: 1,
  altitude: 1,
};

/** A ride as a device keeps it, begun so many hours ago. */
export function rideFile(hoursAgo: number, minutes: number): RecordedRide {
  const startsAt = Math.floor(Date.now() / 1000) - hoursAgo * HOUR_S;
  const stretch = { seconds: minutes * 60, effort: 0.72, intensityClass: 'active' };
  const track = perform('bike', [stretch], hoursAgo);
  const recording = { track, scale: ATHLETE, startsAt, loop: null };
  return { startsAt, file: activityFile(recording, BIKE) };
}

/** When the ride began, on the clock of the device. */
export const stampOf = ({ startsAt }: RecordedRide): number => startsAt - EPOCH;

/** Whether a device can read the file as a planned workout. */
export function isWorkout(file: Uint8Array): boolean {
  try {
    const [first] = readFit(file);
    return first?.message === 0 && first.fields.get(0) === PLAN;
  } catch {
    return false;
  }
}
