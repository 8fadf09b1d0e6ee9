/*
 * Wraps a numbered message in its length, id and checksum, and takes it out again after checking
 * both. Numbers of two bytes go low byte first. Replies are ordinary packets whose body begins
 * with the id they answer.
 */
import { viewOf } from '#/platform/viewOf';
import { crc16 } from '../wire/crc16';
import { Gfdi } from './messages';

/** One numbered message between phone and device. */
export interface GfdiPacket {
  id: number;
  body: Uint8Array;
}

/** Length and id before the body, the checksum after it. */
const ENVELOPE = 6;

export const garminCrc = crc16;

export function gfdiPacket(id: number, body: ArrayLike<number>): Uint8Array<ArrayBuffer> {
  const packet = new Uint8Array(body.length + ENVELOPE);
  const view = viewOf(packet);
  view.setUint16(0, packet.length, true);
  view.setUint16(2, id, true);
  packet.set(body, 4);
  // Has to come last, since the checksum covers length, id and body.
  view.setUint16(packet.length - 2, crc16(packet.subarray(0, -2)), true);
  return packet;
}

export function garminReply(
  answered: number,
  answer: ArrayLike<number> = [],
  status = 0,
): Uint8Array<ArrayBuffer> {
  // The answered id takes two bytes and the status one; with an answer of one byte the body has 4
  // and the packet 10.
  const body = new Uint8Array(answer.length + 3);
  viewOf(body).setUint16(0, answered, true);
  body[2] = status;
  body.set(answer, 3);
  return gfdiPacket(Gfdi.reply, body);
}

export function parseGfdi(frame: Uint8Array): GfdiPacket {
  const view = viewOf(frame);
  // The size is tested first, because reading the length from fewer than two bytes would throw a
  // RangeError.
  if (frame.length < ENVELOPE || view.getUint16(0, true) !== frame.length) {
    throw new Error('GARMIN_LENGTH');
  }
  const end = frame.length - 2;
  if (crc16(frame.subarray(0, end)) !== view.getUint16(end, true)) throw new Error('GARMIN_CRC');
  // The body is a copy, so it stays as it is when the frame's buffer is used again.
  return { id: view.getUint16(2, true), body: frame.slice(4, end) };
}
