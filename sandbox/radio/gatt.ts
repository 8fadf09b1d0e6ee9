import type { Phone } from './peer.ts';

/** The long form of the ids that every maker uses alike. */
export const commonUuid = (short: string) => `0000${short}-0000-1000-8000-00805f9b34fb`;

/** Sends what may be longer than one notification. */
export function notifyInPieces(
  phone: Phone,
  characteristic: string,
  bytes: Uint8Array,
  longest = Number.POSITIVE_INFINITY,
): void {
  const step = Math.min(phone.mtu - 3, longest);
  for (let at = 0; at < bytes.length; at += step) {
    phone.notify(characteristic, bytes.subarray(at, at + step));
  }
}
