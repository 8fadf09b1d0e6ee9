/** A place on a map, longitude first. */
export type Place = readonly [longitude: number, latitude: number];

/** Devices that haven't found themselves yet send 0 and 0, or numbers beyond the earth. */
export const isPlace = (latitude: unknown, longitude: unknown): boolean =>
  Number.isFinite(latitude) &&
  Number.isFinite(longitude) &&
  Math.abs(latitude as number) <= 90 &&
  Math.abs(longitude as number) <= 180 &&
  (latitude !== 0 || longitude !== 0);

/** Some devices count in semicircles: far more of them than this, but for a spot in the Atlantic. */
const FEW_SEMICIRCLES = 2 ** 16;
const SEMICIRCLE = 180 / 2 ** 31;

/** Where a sample was taken, in degrees; nulls when its device didn't know. */
export function recordedPlace(
  latitude: number | null,
  longitude: number | null,
): { positionLat: number | null; positionLong: number | null } {
  const lat = latitude ?? Number.NaN;
  const lng = longitude ?? Number.NaN;
  const unit = Math.max(Math.abs(lat), Math.abs(lng)) > FEW_SEMICIRCLES ? SEMICIRCLE : 1;
  return isPlace(lat * unit, lng * unit)
    ? { positionLat: lat * unit, positionLong: lng * unit }
    : { positionLat: null, positionLong: null };
}

const EARTH_DIAMETER_M = 12_742_000;

/** Metres between two places in degrees. */
export function haversine(lat1: number, lng1: number, lat2: number, lng2: number): number {
  const radians = Math.PI / 180;
  const across = Math.sin(((lat2 - lat1) * radians) / 2) ** 2;
  const along = Math.sin(((lng2 - lng1) * radians) / 2) ** 2;
  const a = across + Math.cos(lat1 * radians) * Math.cos(lat2 * radians) * along;
  return EARTH_DIAMETER_M * Math.atan2(Math.sqrt(a), Math.sqrt(1 - a));
}
