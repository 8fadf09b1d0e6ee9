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
import { monotonicNow, platformName } from './device';
import { locationAccess } from './locationAccess';

export interface PositionFix {
  lat: number;
  lng: number;
  /** In metres; null where the device doesn't know. */
  accuracy: number | null;
  alt: number | null;
  /** In metres a second, 0 or more. */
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
  // What Android refuses at once is reported nowhere else.
  if (!watch.withInterval(1).restart()) onFailure();
  return () => watch.dispose();
}

const TASK = 'xelto-recording-positions';
/** Of the errors an iPhone reports, the one after which it may have stopped looking. */
const DENIED = 1;
/** At first an iPhone hands over where it last knew itself to be. */
const OLD_FIXES_MS = 10_000;
/**
 * In a pocket an iPhone keeps back whatever is no later than the fix before. After its clock was set back that
 * would be all of the route, for as long as it was set back.
 */
const ANY_TIME_MS = -1e12;

let current: PositionListener | undefined;

if (platformName === 'ios') {
  defineTask<{ locations?: LocationObject[] }>(TASK, async ({ data, error }) => {
    const listener = current;
    if (!error) listener?.onFixes((data.locations ?? []).filter(isValid).map(fixOf));
    else if (error.code === DENIED && !(await isAllowed()) && current === listener) {
      listener?.onFailure();
    }
  });
}

/** An app that leaves the front may be refused for a moment, although the user allows it. */
async function isAllowed(): Promise<boolean> {
  const access = await locationAccess();
  return access === 'precise' || access === 'approximate';
}

const isValid = ({ coords }: LocationObject): boolean => (coords.accuracy ?? 0) >= 0;

/** An iPhone says -1 for a speed that it doesn't know. */
const fixOf = ({ coords, timestamp }: LocationObject): PositionFix => ({
  lat: coords.latitude,
  lng: coords.longitude,
  accuracy: coords.accuracy,
  alt: (coords.altitudeAccuracy ?? 0) > 0 ? coords.altitude : null,
  speed: (coords.speed ?? -1) >= 0 ? coords.speed : null,
  stamp: timestamp,
});

function watchOnIPhone({ onFixes, onFailure }: PositionListener): () => void {
  const startedAt = monotonicNow();
  const isNew = ({ stamp }: PositionFix): boolean => {
    const watched = monotonicNow() - startedAt;
    return watched > OLD_FIXES_MS || Date.now() - stamp <= watched;
  };
  const listener: PositionListener = {
    onFixes(fixes) {
      const found = fixes.filter(isNew);
      if (found.length > 0) onFixes(found);
    },
    onFailure,
  };
  current = listener;
  startLocationUpdatesAsync(TASK, {
    accuracy: Accuracy.Highest,
    activityType: ActivityType.Fitness,
    pausesUpdatesAutomatically: false,
    deferredUpdatesInterval: ANY_TIME_MS,
    showsBackgroundLocationIndicator: true,
  }).catch(() => {
    if (current === listener) onFailure();
  });
  return () => {
    if (current !== listener) return;
    current = undefined;
    stopLocationUpdatesAsync(TASK).catch(() => undefined);
  };
}

/** Ends what an earlier process left running. */
export async function endForgottenWatch(): Promise<void> {
  // A recording may start while the phone answers.
  if (!current && (await hasStartedLocationUpdatesAsync(TASK)) && !current) {
    await stopLocationUpdatesAsync(TASK);
  }
}
