/*
 * Reads the introduction that a device sends and builds the phone's reply to it. Both have the
 * same layout: twelve bytes of little-endian numbers, then three texts that each follow a length
 * byte, then a flag. Reading moves one shared position forward, so the order of the reads is part
 * of the format.
 */
import { twoDigits } from '#/locale/digits';
import { joinBytes } from '#/platform/joinBytes';
import { viewOf } from '#/platform/viewOf';
import { Gfdi } from './messages';
import { garminReply } from './packets';

/** How a device introduces itself. */
export interface GarminDeviceInfo {
  protocol: number;
  product: number;
  unit: number;
  firmware: string;
  /** Absent when the device names no limit. */
  maxPacketSize?: number;
  name: string;
  model: string;
  bleAddress?: string;
  classicAddress?: string;
}

/**
 * The fixed part and the length bytes of three empty texts: 12 + 3.
 */
const SHORTEST = 15;
const FIXED_PART = 12;
const ADDRESSES_FOLLOW = 1;
const NO_ADDRESS = ['00:00:00:00:00:00', 'FF:FF:FF:FF:FF:FF'];

export function garminInfo(body: Uint8Array): GarminDeviceInfo {
  if (body.length < SHORTEST) throw new Error('GARMIN_DEVICE_INFO');
  const view = viewOf(body);
  let at = FIXED_PART;
  // Checks the bounds before moving on, so a length byte that points past the end gives
  // GARMIN_DEVICE_INFO instead of a shortened text.
  const take = (length: number) => {
    if (at + length > body.length) throw new Error('GARMIN_DEVICE_INFO');
    at += length;
    return body.subarray(at - length, at);
  };
  const text = () => new TextDecoder().decode(take(take(1)[0] as number));
  const address = () => {
    const octets = Array.from(take(6), (octet) => octet.toString(16).padStart(2, '0'));
    // The octets come in reverse: 6, 5, 4, 3, 2, 0xa1 is written A1:02:03:04:05:06. All zeros or
    // all ones mean that there is no address.
    const written = octets.reverse().join(':').toUpperCase();
    return NO_ADDRESS.includes(written) ? undefined : written;
  };

  // Hundreds are the major version: 2301 becomes 23.01.
  const version = view.getUint16(8, true);
  const info: GarminDeviceInfo = {
    protocol: view.getUint16(0, true),
    product: view.getUint16(2, true),
    unit: view.getUint32(4, true),
    firmware: `${Math.floor(version / 100)}.${twoDigits(version % 100)}`,
    name: text(),
    model: '',
  };
  // The second text is not kept, but it has to be read to get to the model.
  text();
  info.model = text();
  const maxPacketSize = view.getUint16(10, true);
  if (maxPacketSize) info.maxPacketSize = maxPacketSize;
  if (at < body.length && take(1)[0] === ADDRESSES_FOLLOW) {
    const bleAddress = address();
    const classicAddress = address();
    if (bleAddress) info.bleAddress = bleAddress;
    if (classicAddress) info.classicAddress = classicAddress;
  }
  return info;
}

/** How the phone introduces itself in return. */
export function garminIdentityReply(deviceProtocol: number): Uint8Array {
  const fixed = new DataView(new ArrayBuffer(FIXED_PART));
  fixed.setUint16(0, 150, true);
  fixed.setUint16(2, 0xffff, true);
  fixed.setUint32(4, 3_297_110, true);
  fixed.setUint16(8, 100, true);
  fixed.setUint16(10, 4096, true);
  const texts = ['XELTO', 'Xeltora', 'Mobile'].flatMap((text) => [
    Uint8Array.of(text.length),
    new TextEncoder().encode(text),
  ]);
  // Follows the hundreds of the device's protocol: 150 gives 1, 200 gives 0.
  const firstProtocol = Math.floor(deviceProtocol / 100) === 1 ? 1 : 0;
  return garminReply(
    Gfdi.deviceInformation,
    joinBytes([new Uint8Array(fixed.buffer), ...texts, Uint8Array.of(firstProtocol)]),
  );
}

/** What the phone can do, as it offers it over the multi-link service. */
export const garminSyncCapabilities = (): Uint8Array =>
  Uint8Array.of(12, 41, 0, 0, 0, 0, 0, 0, 0, 0, 16, 0, 4);
