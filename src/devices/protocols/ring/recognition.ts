import { platformName } from '#/platform/device';
import { lookForPosition } from '#/platform/location';
import { RING_SERVICE } from './channels';
import { RingError } from './ringError';

const MODEL = /^(?:(?:COLMI|TCH)[ _-]?)?R(?:02|06|10|20)(?:[ _-]|$)/i;
const LOCATION_MS = 1500;

/** Whether a device that was found is a smart ring that the app can read. */
export const isRingCandidate = (
  name: string | null | undefined,
  services: readonly string[] | null | undefined,
): boolean =>
  services?.some((uuid) => uuid.toLowerCase() === RING_SERVICE) || MODEL.test(name ?? '');

/** Android finds no devices while its location is off, and doesn't say so. */
export async function ensureRingScanLocation(): Promise<void> {
  if (platformName !== 'android') return;
  const answer = await lookForPosition(LOCATION_MS);
  if (answer === 'denied') throw new RingError('permission');
  if (answer === 'unavailable') throw new RingError('location');
}
