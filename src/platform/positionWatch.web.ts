import type { PositionListener } from './positionWatch';

/** A page is followed as long as it is shown. */
export function watchPosition({ onFixes, onFailure }: PositionListener): () => void {
  const { geolocation } = navigator;
  const watch = geolocation.watchPosition(
    ({ coords, timestamp }) =>
      onFixes([
        {
          lat: coords.latitude,
          lng: coords.longitude,
          accuracy: coords.accuracy,
          alt: coords.altitude,
          speed: coords.speed,
          stamp: timestamp,
        },
      ]),
    // A browser goes on looking after any other failure.
    ({ code, PERMISSION_DENIED }) => {
      if (code === PERMISSION_DENIED) onFailure();
    },
    { enableHighAccuracy: true, maximumAge: 0 },
  );
  return () => geolocation.clearWatch(watch);
}

export const endForgottenWatch = async (): Promise<void> => undefined;
