import { positiveNumber, serverNumber } from '../numbers';

/** A last power zone that ends at 20 times the FTP has no upper limit. */
export function hasOpenPowerCeiling(maximum: unknown, ftp: unknown): boolean {
  const threshold = positiveNumber(ftp);
  const highest = serverNumber(maximum);
  if (threshold === null || highest === null) return false;
  return Math.round(highest) === Math.round(20 * threshold);
}
