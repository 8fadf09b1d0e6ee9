import { after } from '#/platform/after';
import type { BluetoothLink } from '#/platform/bluetoothCentral';
import type { IgpDeviceIdentity } from './link';

const long = (short: string) => `0000${short}-0000-1000-8000-00805f9b34fb`;
export const DEVICE_INFORMATION = long('180a');
const FIELDS = [
  ['model', long('2a24')],
  ['firmware', long('2a26')],
  ['serial', long('2a25')],
] as const;
const LONGEST_TEXT = 128;
const PATIENCE_MS = 1500;

/** What the device doesn't tell in time is left out. */
export async function readIdentity(
  link: BluetoothLink,
  signal: AbortSignal,
): Promise<IgpDeviceIdentity> {
  const identity: IgpDeviceIdentity = {};
  for (const [field, characteristic] of FIELDS) {
    const value = await readSoon(link, characteristic).catch(() => undefined);
    if (signal.aborted) throw new Error('DEVICE_CANCELLED');
    const text = new TextDecoder().decode(value).replaceAll('\0', '').trim();
    if (value) identity[field] = text.slice(0, LONGEST_TEXT);
  }
  return identity;
}

async function readSoon(link: BluetoothLink, characteristic: string): Promise<Uint8Array> {
  const late = new AbortController();
  let stop = () => {};
  const end = new Promise<never>((_, reject) => {
    stop = after(PATIENCE_MS, () => {
      late.abort();
      reject(new Error('DEVICE_TIMEOUT'));
    });
  });
  try {
    return await Promise.race([link.read(DEVICE_INFORMATION, characteristic, late.signal), end]);
  } finally {
    stop();
  }
}
