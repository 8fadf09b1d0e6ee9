/*
 * Reads model, firmware and serial from the standard device information service, one after the
 * other. Each read has its own time limit, and one that fails or comes too late costs only its own
 * field. Three silent reads therefore delay the result by 4.5 seconds.
 */
import type { BluetoothLink } from '#/platform/bluetoothCentral';
import { cancelled, openRequest } from '../wire/deviceRequest';
import { DEVICE_INFORMATION, standardUuid } from '../wire/standardUuid';
import type { IgpDeviceIdentity } from './link';

const FIELDS = [
  ['model', standardUuid('2a24')],
  ['firmware', standardUuid('2a26')],
  ['serial', standardUuid('2a25')],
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
    // The reads don't get the caller's signal, and the catch above hides their errors, so a
    // cancellation is noticed here, once the current read has ended.
    if (signal.aborted) throw cancelled();
    const text = new TextDecoder().decode(value).replaceAll('\0', '').trim();
    if (value) identity[field] = text.slice(0, LONGEST_TEXT);
  }
  return identity;
}

function readSoon(link: BluetoothLink, characteristic: string): Promise<Uint8Array> {
  const reading = new AbortController();
  const { answer, resolve, reject } = openRequest<Uint8Array>(
    { signal: undefined, silence: PATIENCE_MS, late: 'DEVICE_TIMEOUT' },
    () => reading.abort(),
  );
  link.read(DEVICE_INFORMATION, characteristic, reading.signal).then(resolve, reject);
  return answer;
}
