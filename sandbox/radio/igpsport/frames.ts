/*
 * Builds and checks the frames of the bike computers: a header of 20 bytes, then the payload.
 * Headers start out filled with 0xff and get only the bytes that matter, with a checksum of the
 * first 19 in the last. That seal has to come after every other change to the header.
 */
import { joined } from '../protobuf.ts';

export const HEADER = 20;
export const Marker = { plain: 0xff, file: 0x55, workout: 0xaa };

/** The checksum of 1-Wire devices. */
export function crc8(bytes: Uint8Array): number {
  let crc = 0;
  for (const byte of bytes) {
    // Takes the lowest bit of each byte first, which is why everything shifts right.
    for (let bit = 0, left = byte; bit < 8; bit++, left >>= 1) {
      crc = (crc ^ left) & 1 ? (crc >> 1) ^ 0x8c : crc >> 1;
    }
  }
  return crc;
}

const seal = (header: Uint8Array): Uint8Array => {
  header[19] = crc8(header.subarray(0, 19));
  return header;
};

export const isSealed = (header: Uint8Array): boolean =>
  header.length >= HEADER && header[19] === crc8(header.subarray(0, 19));

const blank = (kind: number, command: number, sub: number): Uint8Array => {
  const header = new Uint8Array(HEADER).fill(0xff);
  header[0] = kind;
  header[1] = command;
  header[4] = sub;
  return header;
};

export function frame(command: number, sub: number, payload: Uint8Array, sequence = 1) {
  const header = blank(1, command, sub);
  // Two bytes, the highest first, so a payload of 300 is written as 01 2C and 65,535 is the most
  // they can tell.
  new DataView(header.buffer).setUint16(7, payload.length);
  header[9] = crc8(payload);
  header[10] = sequence;
  return joined(seal(header), payload);
}

/** A frame whose content may be longer than a header can say. */
export function fileFrame(command: number, sub: number, about: Uint8Array, file: Uint8Array) {
  const header = blank(1, command, sub);
  header[3] = Marker.file;
  // Length and checksum stay zero and the number is 1. The length behind the header is that of the
  // description alone; the file follows without one.
  header.set([0, 0, 0, 1], 7);
  const length = new Uint8Array(4);
  new DataView(length.buffer).setUint32(0, about.length);
  return joined(seal(header), length, about, file);
}

/**
 * Repeats the request's command and sub command, so that the sender can match the two; the mark is
 * repeated too unless the caller gives another.
 */
export function acknowledgement(request: Uint8Array, status: number, mark = request[5] ?? 0xff) {
  const header = blank(2, request[1] ?? 0, request[4] ?? 0);
  header[2] = request[2] ?? 0xff;
  header[5] = mark;
  header[7] = status;
  return seal(header);
}

export const payloadLength = (header: Uint8Array): number =>
  ((header[7] ?? 0) << 8) | (header[8] ?? 0);

export const fits = (header: Uint8Array, payload: Uint8Array): boolean =>
  payload.length === payloadLength(header) && crc8(payload) === header[9];
