/** Reads and writes the wire format of Protocol Buffers, field by field and without a schema. */

export interface Cursor {
  at: number;
}

export type WireField = { id: number; number: number } | { id: number; bytes: Uint8Array };

/** The codes that a device family fails with. */
export interface WireFaults {
  /** A number beyond what a script can hold exactly. */
  number: string;
  /** A number that doesn't end after ten bytes. */
  endless: string;
  truncated: string;
  /** A field without a number. */
  field: string;
}

const LONGEST_VARINT = 10;

export function writeVarint(value: number): Uint8Array {
  const bytes: number[] = [];
  let rest = value;
  // Shifts would cut numbers to 32 bits.
  for (; rest > 0x7f; rest = Math.floor(rest / 128)) bytes.push((rest % 128) | 0x80);
  bytes.push(rest);
  return Uint8Array.from(bytes);
}

export function readVarint(bytes: Uint8Array, cursor: Cursor, faults: WireFaults): number {
  let value = 0;
  let scale = 1;
  for (let count = 0; count < LONGEST_VARINT; count += 1) {
    const byte = bytes[cursor.at];
    if (byte === undefined) throw new Error(faults.truncated);
    cursor.at += 1;
    value += (byte & 0x7f) * scale;
    if (value > Number.MAX_SAFE_INTEGER) throw new Error(faults.number);
    if (byte < 0x80) return value;
    scale *= 128;
  }
  throw new Error(faults.endless);
}

export function nextField(bytes: Uint8Array, cursor: Cursor, faults: WireFaults): WireField {
  const tag = readVarint(bytes, cursor, faults);
  const id = Math.floor(tag / 8);
  if (id === 0) throw new Error(faults.field);
  const type = tag % 8;
  if (type === 0) return { id, number: readVarint(bytes, cursor, faults) };
  let length = 0;
  if (type === 1) length = 8;
  else if (type === 2) length = readVarint(bytes, cursor, faults);
  else if (type === 5) length = 4;
  else throw new Error(faults.truncated);
  const end = cursor.at + length;
  if (end > bytes.length) throw new Error(faults.truncated);
  const value = bytes.slice(cursor.at, end);
  cursor.at = end;
  return { id, bytes: value };
}
