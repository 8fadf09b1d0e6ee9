import { garminXxtea } from './xxtea';

const ADDRESS = /^([0-9a-f]{2}:){5}[0-9a-f]{2}$/i;

/** Whether it is the address that pairing needs: some phones only give a device a name of their own. */
export const isHardwareAddress = (address: string): boolean => ADDRESS.test(address);

/** What proves that a random value was chosen by somebody who knows the key. */
export function garminConfirm(random: Uint8Array, key: Uint8Array, address: string): Uint8Array {
  if (!isHardwareAddress(address)) throw new Error('GARMIN_AUTH_ADDRESS');
  if (random.length !== 16) throw new Error('GARMIN_AUTH_LENGTH');
  const octets = address.split(':').reverse();
  const mixed = garminXxtea(random, key).map(
    (byte, at) => byte ^ (random[at] as number) ^ Number.parseInt(octets[at] ?? '0', 16),
  );
  return garminXxtea(mixed, key);
}
