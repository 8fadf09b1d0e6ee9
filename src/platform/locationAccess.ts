import { Location, LocationAccuracy, LocationProfile } from 'expo-location/next';
import { whileAsking } from './appState';
import { monotonicNow } from './device';

/** An approximate place is off by kilometres; who blocked it is asked no more. */
export type LocationAccess = 'precise' | 'approximate' | 'refused' | 'blocked';

type Permission = Awaited<ReturnType<typeof Location.getForegroundPermissions>>;

function accessOf({ granted, accuracy, canAskAgain }: Permission): LocationAccess {
  if (granted) return accuracy === LocationAccuracy.REDUCED ? 'approximate' : 'precise';
  return canAskAgain ? 'refused' : 'blocked';
}

/** Looks without asking. */
export const locationAccess = async (): Promise<LocationAccess> =>
  accessOf(await Location.getForegroundPermissions());

export const askLocationAccess = async (): Promise<LocationAccess> =>
  accessOf(await whileAsking(() => Location.requestForegroundPermissions()));

export interface FoundPosition {
  lat: number;
  lng: number;
  /** In metres. */
  accuracy: number | null;
}

/** Where the device is, or null when it doesn't find out in time. */
export async function findPosition(limits: {
  timeoutMs: number;
  /** How old an earlier answer may be. */
  maxAgeMs: number;
}): Promise<FoundPosition | null> {
  try {
    const asked = monotonicNow();
    const position = await Location.getPosition({
      profile: LocationProfile.FITNESS,
      timeout: limits.timeoutMs / 1000,
      maxCachedAge: limits.maxAgeMs / 1000,
    });
    // After the time-out the last known place comes, however old it is. Its own time says little:
    // phones may be set to any other.
    if (!position || monotonicNow() - asked >= limits.timeoutMs) return null;
    const { latitude: lat, longitude: lng } = position.coordinates;
    return { lat, lng, accuracy: position.horizontalAccuracy };
  } catch {
    return null;
  }
}
