/** A place on a map, longitude first. */
export type Place = readonly [longitude: number, latitude: number];

/** Devices that haven't found themselves yet send 0 and 0, or numbers beyond the earth. */
export const isPlace = (latitude: unknown, longitude: unknown): boolean =>
  Number.isFinite(latitude) &&
  Number.isFinite(longitude) &&
  Math.abs(latitude as number) <= 90 &&
  Math.abs(longitude as number) <= 180 &&
  (latitude !== 0 || longitude !== 0);
