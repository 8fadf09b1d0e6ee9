import { viewOf } from '#/platform/viewOf';
import { parseGfdi } from './packets';
import { garminXxtea } from './xxtea';

/** The length of a sealed packet leads it; inside, a counter and its sender's mark lead the packet. */
const LENGTH = 2;
const LEAD = 8;
const SHORTEST = 18;
const LONGEST = 0xffff;

export function sealPacket(
  packet: Uint8Array,
  counter: number,
  mark: Uint8Array,
  key: Uint8Array,
): Uint8Array {
  // At least one zero byte follows the packet.
  const block = new Uint8Array((Math.floor((LEAD + packet.length) / 4) + 1) * 4);
  const total = block.length + LENGTH;
  if (total > LONGEST) throw new Error('GARMIN_LENGTH');
  viewOf(block).setUint32(0, counter, true);
  block.set(mark, 4);
  block.set(packet, LEAD);
  const sealed = new Uint8Array(total);
  viewOf(sealed).setUint16(0, total, true);
  sealed.set(garminXxtea(block, key), LENGTH);
  return sealed;
}

/** The packet inside, and its counter, which may not be below the last one. */
export function openSealed(
  frame: Uint8Array,
  lastCounter: number,
  mark: Uint8Array,
  key: Uint8Array,
): { packet: Uint8Array; counter: number } {
  if (frame.length < SHORTEST || viewOf(frame).getUint16(0, true) !== frame.length) {
    throw new Error('GARMIN_LENGTH');
  }
  const block = garminXxtea(frame.subarray(LENGTH), key, true);
  const view = viewOf(block);
  const counter = view.getUint32(0, true);
  if (counter < lastCounter || mark.some((byte, at) => byte !== block[4 + at])) {
    throw new Error('GARMIN_AUTH_REPLAY');
  }
  const length = view.getUint16(LEAD, true);
  const padding = block.length - LEAD - length;
  if (length < 6 || padding < 0 || padding > 4) throw new Error('GARMIN_LENGTH');
  const packet = block.subarray(LEAD, LEAD + length);
  parseGfdi(packet);
  return { packet, counter };
}
