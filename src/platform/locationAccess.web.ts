/*
 * Answers about location through the browser's permission and geolocation interfaces. Looking for
 * a position is what makes the browser ask, so `askLocationAccess` does that and turns the outcome
 * into an access, consulting `locationAccess` after a denial.
 */
import type { FoundPosition, LocationAccess } from './locationAccess';

/** A browser asks by itself when a page looks where it is. */
export async function locationAccess(): Promise<LocationAccess> {
  const answer = await navigator.permissions?.query({ name: 'geolocation' }).catch(() => undefined);
  if (answer?.state === 'denied') return 'blocked';
  // No answer, because the browser has no such query or it failed, counts as 'precise'.
  return answer?.state === 'prompt' ? 'refused' : 'precise';
}

const locate = (options: PositionOptions): Promise<GeolocationPosition> =>
  new Promise((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(resolve, reject, options),
  );

export async function askLocationAccess(): Promise<LocationAccess> {
  try {
    // Any earlier position will do, however old: only the permission matters here.
    await locate({ timeout: 10_000, maximumAge: Number.POSITIVE_INFINITY });
    return 'precise';
  } catch (error) {
    const { code, PERMISSION_DENIED } = error as GeolocationPositionError;
    // It may look, and hasn't found anything yet.
    return code === PERMISSION_DENIED ? locationAccess() : 'precise';
  }
}

export async function findPosition(limits: {
  timeoutMs: number;
  maxAgeMs: number;
}): Promise<FoundPosition | null> {
  try {
    const { coords } = await locate({
      enableHighAccuracy: true,
      timeout: limits.timeoutMs,
      maximumAge: limits.maxAgeMs,
    });
    return { lat: coords.latitude, lng: coords.longitude, accuracy: coords.accuracy };
  } catch {
    return null;
  }
}
