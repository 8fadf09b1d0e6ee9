import { sleep } from '#/platform/sleep';
import type { DeviceKind, NearbyDevice } from '#/shell/chrome/deviceConnections';
import { deviceTexts } from './deviceTexts';

const FIRST_PAUSE_MS = 500;
const LONGEST_PAUSE_MS = 30_000;

/**
 * Reads what is remembered of devices. Storage that can't be read yet doesn't mean that there is
 * nothing: it is asked again. Null once nobody wants it any more.
 */
export async function readStored(
  keys: readonly string[],
  wanted: () => boolean,
): Promise<(string | null)[] | null> {
  for (let pause = FIRST_PAUSE_MS; wanted(); pause = Math.min(2 * pause, LONGEST_PAUSE_MS)) {
    try {
      const texts = await Promise.all(keys.map(deviceTexts.get));
      return wanted() ? texts : null;
    } catch {
      await sleep(pause);
    }
  }
  return null;
}

/** Whether a stored value is a device of the family. */
export function isDevice(value: unknown, family: DeviceKind): value is NearbyDevice {
  const { kind, id } = (value ?? {}) as Partial<NearbyDevice>;
  return kind === family && typeof id === 'string';
}
