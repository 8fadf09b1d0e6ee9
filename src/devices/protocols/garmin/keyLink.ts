import { ownNativeModule } from '#/platform/nativeModules';
import { createGarminClassicTransport, type GarminClassicTransport } from './classicTransport';
import { isGarminCandidate } from './services';

const MOST_TRIED = 4;

interface BondedDevice {
  address: string;
  name: string | null;
}

export const sameAddress = (one: string, other: string): boolean =>
  one.toUpperCase() === other.toUpperCase();

/** The devices that the phone is paired with; nothing where there is no Bluetooth Classic. */
export async function bondedDevices(): Promise<BondedDevice[]> {
  return (await ownNativeModule('XeltoGarminClassic')?.bondedDevices?.()) ?? [];
}

/** One watch calls itself a little differently over its two kinds of Bluetooth. */
const plainName = (name: string | null): string =>
  (name ?? '')
    .replace(/^(BT|BLE)[\s_-]+/i, '')
    .replace(/[\s_-]/g, '')
    .toLowerCase();

/**
 * Opens a Classic link to the watch at a Low Energy address, over which it sends its pairing key.
 * Which of the paired devices is that watch is only known once it has introduced itself.
 */
export async function openKeyLink(
  owner: string,
  bleAddress: string,
  bleName: string | null,
  signal: AbortSignal,
): Promise<GarminClassicTransport | null> {
  const wanted = plainName(bleName);
  const hasName = ({ name }: BondedDevice) => wanted !== '' && plainName(name) === wanted;
  const watches = (await bondedDevices())
    .filter(({ address, name }) => !sameAddress(address, bleAddress) && isGarminCandidate(name))
    .sort((a, b) => Number(hasName(b)) - Number(hasName(a)));
  for (const { address } of watches.slice(0, MOST_TRIED)) {
    if (signal.aborted) return null;
    const target = { classicAddress: address, bleAddress };
    const link = createGarminClassicTransport(target, undefined, owner, true);
    try {
      await link.connect(signal);
      return link;
    } catch {
      // It was another one, or is out of reach.
    }
  }
  return null;
}
