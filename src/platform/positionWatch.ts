import {
  Accuracy,
  ActivityType,
  hasStartedLocationUpdatesAsync,
  type LocationObject,
  startLocationUpdatesAsync,
  stopLocationUpdatesAsync,
} from 'expo-location';
import { Location, LocationProfile } from 'expo-location/next';
import { defineTask } from 'expo-task-manager';
import { platformName } from './device';

export interface PositionFix {
  lat: number;
  lng: number;
  /** In metres; null where the device doesn't know. */
  accuracy: number | null;
  alt: number | null;
  /** In metres a second. */
  speed: number | null;
  /** By the device's own count, in milliseconds: it tells how far apart fixes are, and no more. */
  stamp: number;
}

export interface PositionListener {
  /** One or more, oldest first: phones in a pocket hand over several at once. */
  onFixes: (fixes: PositionFix[]) => void;
  /** No more will come. */
  onFailure: () => void;
}

/**
 * Follows the device once a second, as precisely as it can, also behind a locked screen. On Android
 * that takes the foreground service of the type "location". The answer ends it.
 */
export function watchPosition(listener: PositionListener): () => void {
  return platformName === 'ios' ? watchOnIPhone(listener) : watchOnAndroid(listener);
}

function watchOnAndroid({ onFixes, onFailure }: PositionListener): () => void {
  const watch = Location.watchPosition({
    profile: LocationProfile.FITNESS,
    onPosition: ({ coordinates, horizontalAccuracy, altitude, speed, timestamp }) =>
      onFixes([
        {
          lat: coordinates.latitude,
          lng: coordinates.longitude,
          accuracy: horizontalAccuracy,
          alt: altitude,
          speed,
          stamp: timestamp,
        },
      ]),
    onError: onFailure,
  });
  watch.withInterval(1).restart();
  return () => watch.dispose();
}

const TASK = 'xelto-recording-positions';
let current: PositionListener | undefined;

if (platformName === 'ios') {
  defineTask<{ locations?: LocationObject[] }>(TASK, async ({ data, error }) => {
    if (error) current?.onFailure();
    else current?.onFixes((data.locations ?? []).map(fixOf));
  });
}

const fixOf = ({ coords, timestamp }: LocationObject): PositionFix => ({
  lat: coords.latitude,
  lng: coords.longitude,
  accuracy: coords.accuracy,
  alt: coords.altitude,
  speed: coords.speed,
  stamp: timestamp,
});

function watchOnIPhone(listener: PositionListener): () => void {
  current = listener;
  startLocationUpdatesAsync(TASK, {
    accuracy: Accuracy.Highest,
    activityType: ActivityType.Fitness,
    pausesUpdatesAutomatically: false,
    showsBackgroundLocationIndicator: true,
  }).catch(() => {
    if (current === listener) listener.onFailure();
  });
  return () => {
    if (current !== listener) return;
    current = undefined;
    stopLocationUpdatesAsync(TASK).catch(() => undefined);
  };
}

/** Ends what an earlier process left running. */
export async function endForgottenWatch(): Promise<void> {
  if (current) return;
  if (await hasStartedLocationUpdatesAsync(TASK)) await stopLocationUpdatesAsync(TASK);
}
