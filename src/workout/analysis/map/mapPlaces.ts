import { clamp } from '#/platform/clamp';
import type { MapStyle } from '#/platform/mapParts';
import { isPlace, type Place } from '#/workout-model/places';

/** Latitude first, as recordings have it. */
export type LatLng = readonly [latitude: number, longitude: number];

export const toLngLat = (places: readonly LatLng[] | null | undefined): Place[] =>
  (places ?? []).flatMap((place) =>
    Array.isArray(place) && place.length === 2 && isPlace(place[0], place[1])
      ? [[place[1], place[0]] as Place]
      : [],
  );

/** A little more than the places cover, so that a short way isn't seen from the ground. */
const MARGIN = 0.001;

export function boundsFromCoords(places: readonly Place[], bottom = 20, top = 20) {
  if (places.length < 2) return undefined;
  let [west, south, east, north] = [180, 90, -180, -90];
  for (const [longitude, latitude] of places) {
    west = Math.min(west, longitude);
    east = Math.max(east, longitude);
    south = Math.min(south, latitude);
    north = Math.max(north, latitude);
  }
  return {
    // Beyond the poles the map itself would refuse them.
    bounds: [
      west - MARGIN,
      Math.max(south - MARGIN, -90),
      east + MARGIN,
      Math.min(north + MARGIN, 90),
    ] as const,
    padding: { top, right: 20, bottom, left: 20 },
  };
}

const ZOOM = 12;
const TILES = 2 ** ZOOM;

/** The tile that a place lies on, to find out whether a style's service answers at all. */
export function tileAddress(style: MapStyle, [longitude, latitude]: Place): string {
  const angle = (clamp(latitude, -85, 85) * Math.PI) / 180;
  const index = (part: number) => String(clamp(Math.floor(part * TILES), 0, TILES - 1));
  const [template = ''] = Object.values(style.sources)[0]?.tiles ?? [];
  return template
    .replace('{z}', String(ZOOM))
    .replace('{x}', index((longitude + 180) / 360))
    .replace('{y}', index((1 - Math.asinh(Math.tan(angle)) / Math.PI) / 2));
}

/** Asks a foreign host: nothing of the session goes along. */
export async function isTileThere(address: string, signal: AbortSignal): Promise<boolean> {
  try {
    const answer = await fetch(address, { signal, credentials: 'omit' });
    return answer.ok && (answer.headers.get('content-type') ?? '').startsWith('image/');
  } catch {
    return false;
  }
}

const SIDE = 100;
const MOST_POINTS = 1000;

/** A route as one path in a square, for where no map can be drawn. */
export function routePath(places: readonly Place[]): string {
  const [first] = places;
  if (!first || places.length < 2) return '';
  const narrowing = Math.cos((first[1] * Math.PI) / 180);
  const step = Math.ceil(places.length / MOST_POINTS);
  const points = places
    .filter((_, at) => at % step === 0 || at === places.length - 1)
    .map(([longitude, latitude]) => [longitude * narrowing, -latitude] as const);
  const [xs, ys] = [points.map(([x]) => x), points.map(([, y]) => y)];
  const [left, top] = [Math.min(...xs), Math.min(...ys)];
  const [width, height] = [Math.max(...xs) - left, Math.max(...ys) - top];
  const scale = (SIDE - 10) / (Math.max(width, height) || 1);
  const [x0, y0] = [(SIDE - width * scale) / 2, (SIDE - height * scale) / 2];
  const at = ([x, y]: readonly [number, number]) =>
    `${((x - left) * scale + x0).toFixed(1)} ${((y - top) * scale + y0).toFixed(1)}`;
  return `M${points.map(at).join('L')}`;
}
