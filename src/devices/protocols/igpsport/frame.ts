import { joinBytes } from '#/platform/joinBytes';
import { viewOf } from '#/platform/viewOf';
import { nextField, type WireFaults, type WireField, writeVarint } from '../wire/protobuf';

export const HEADER = 20;
const LARGEST_PAYLOAD = 0xffff;

/** The first byte of a frame. */
export const Kind = { data: 1, acknowledgement: 2, bareHeader: 3 } as const;
/** The fourth byte. */
export const Marker = { plain: 0xff, file: 0x55, workout: 0xaa } as const;
/** The eleventh byte, where something comes in several frames. */
export const Sequence = { more: 2, last: 3 } as const;

export const IGP_FAULTS: WireFaults = {
  number: 'IGP_INTEGER',
  endless: 'IGP_VARINT',
  truncated: 'IGP_TRUNCATED',
  field: 'IGP_TAG',
};

const CRC_TABLE = Uint8Array.from({ length: 256 }, (_, byte) => {
  let crc = byte;
  for (let bit = 0; bit < 8; bit += 1) crc = crc & 1 ? (crc >> 1) ^ 0x8c : crc >> 1;
  return crc;
});

/** CRC-8/MAXIM. */
export function crc8(bytes: Uint8Array): number {
  let crc = 0;
  for (let at = 0; at < bytes.length; at += 1) {
    crc = CRC_TABLE[crc ^ (bytes[at] as number)] as number;
  }
  return crc;
}

export const isHeaderSound = (frame: Uint8Array): boolean =>
  crc8(frame.subarray(0, HEADER - 1)) === frame[HEADER - 1];

/** Writes the header's checksum, after whatever was changed in it. */
export function sealHeader<Bytes extends Uint8Array>(frame: Bytes): Bytes {
  frame[HEADER - 1] = crc8(frame.subarray(0, HEADER - 1));
  return frame;
}

/** The first 19 bytes, with the unused ones filled as the devices expect it. */
export function igpHeader(kind: number, command: number, marker: number, sub: number): Uint8Array {
  const header = new Uint8Array(HEADER).fill(0xff);
  header.set([kind, command, 0xff, marker, sub]);
  return header;
}

/** A frame that asks the device for something. */
export function igpCommand(
  command: number,
  sub: number,
  payload: Uint8Array,
  asksForFiles = false,
): Uint8Array<ArrayBuffer> {
  if (payload.length > LARGEST_PAYLOAD) throw new Error('IGP_LENGTH');
  const marker = asksForFiles ? Marker.file : Marker.plain;
  const header = igpHeader(Kind.data, command, marker, sub);
  viewOf(header).setUint16(7, payload.length);
  header.set([crc8(payload), 1], 9);
  return joinBytes([sealHeader(header), payload]);
}

function varint(value: number): Uint8Array {
  if (!Number.isInteger(value) || value < 0 || value > 0xffffffff) throw new Error('IGP_INTEGER');
  return writeVarint(value);
}

export const numberField = (id: number, value: number): Uint8Array =>
  joinBytes([varint(id * 8), varint(value)]);

export const bytesField = (id: number, bytes: Uint8Array): Uint8Array =>
  joinBytes([varint(id * 8 + 2), varint(bytes.length), bytes]);

/** Every payload begins with the command that the header names. */
export const payloadOf = (command: number, sub: number, ...fields: Uint8Array[]): Uint8Array =>
  joinBytes([numberField(1, command), numberField(2, sub), ...fields]);

export function igpFields(bytes: Uint8Array): WireField[] {
  const fields: WireField[] = [];
  const cursor = { at: 0 };
  while (cursor.at < bytes.length) fields.push(nextField(bytes, cursor, IGP_FAULTS));
  return fields;
}

/** The number in a field; undefined when it is missing or holds something else. */
export const numberIn = (field: WireField | undefined): number | undefined =>
  field && 'number' in field ? field.number : undefined;

export const bytesIn = (field: WireField | undefined): Uint8Array | undefined =>
  field && 'bytes' in field ? field.bytes : undefined;

export const firstField = (fields: WireField[], id: number): WireField | undefined =>
  fields.find((field) => field.id === id);
