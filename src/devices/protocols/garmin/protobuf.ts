/*
 * Writes single protobuf fields and reads a whole message into a map from field number to values,
 * without a schema. Callers therefore have to know which field holds what, and nested messages
 * stay bytes until they are passed to `protoFields` again. Errors from the shared wire code carry
 * the codes given here.
 */
import { bytesToHex } from '@noble/hashes/utils.js';
import { joinBytes } from '#/platform/joinBytes';
import { nextField, type WireFaults, writeVarint } from '../wire/protobuf';

/** The values of each field, in the order they came. */
type ProtoFields = Map<number, (number | Uint8Array)[]>;

const LONGEST_MESSAGE = 1024 * 1024;
const FAULTS: WireFaults = {
  number: 'GARMIN_PROTOBUF_NUMBER',
  endless: 'GARMIN_PROTOBUF_TRUNCATED',
  truncated: 'GARMIN_PROTOBUF_TRUNCATED',
  field: 'GARMIN_PROTOBUF_FIELD',
};

/**
 * Above 2^53 - 1 a number is no longer exact, so it is refused, as are negative numbers and
 * fractions.
 */
export function protoVarint(value: number): Uint8Array {
  if (!Number.isSafeInteger(value) || value < 0) throw new Error(FAULTS.number);
  return writeVarint(value);
}

export const protoConcat = (...pieces: Uint8Array[]): Uint8Array<ArrayBuffer> => joinBytes(pieces);

/**
 * The key is the field number times 8 plus the wire type, here 0: field 3 with value 100 becomes
 * 24, 100.
 */
export const protoNumber = (field: number, value: number): Uint8Array =>
  protoConcat(protoVarint(field * 8), protoVarint(value));

/**
 * Wire type 2 puts the length before the content: two bytes in field 1 begin with 10, 2.
 */
export const protoBytes = (field: number, bytes: Uint8Array): Uint8Array =>
  protoConcat(protoVarint(field * 8 + 2), protoVarint(bytes.length), bytes);

export function protoFields(message: Uint8Array): ProtoFields {
  if (message.length > LONGEST_MESSAGE) throw new Error('GARMIN_PROTOBUF_SIZE');
  const fields: ProtoFields = new Map();
  const cursor = { at: 0 };
  while (cursor.at < message.length) {
    // Reads one field and moves the cursor past it, which is what brings the loop to its end.
    const field = nextField(message, cursor, FAULTS);
    const value = 'bytes' in field ? field.bytes : field.number;
    const values = fields.get(field.id);
    if (values) values.push(value);
    else fields.set(field.id, [value]);
  }
  return fields;
}

/**
 * Looks at the first value only: if that is a number the result is undefined, even when bytes
 * follow in the same field. A missing field gives undefined too.
 */
export function protoGetBytes(fields: ProtoFields, field: number): Uint8Array | undefined {
  const value = fields.get(field)?.[0];
  return typeof value === 'number' ? undefined : value;
}

export function protoGetNumber(fields: ProtoFields, field: number): number | undefined {
  const value = fields.get(field)?.[0];
  return typeof value === 'number' ? value : undefined;
}

/** What a file is known by on its device: 128 bits, as 32 hexadecimal digits. */
export function garminReferenceUuid(entry: Uint8Array): string {
  // Field 1 of the entry is itself a message, with the two halves in its fields 1 and 2.
  const reference = protoGetBytes(protoFields(entry), 1);
  if (!reference) throw new Error('GARMIN_FILE_REFERENCE');
  const halves = protoFields(reference);
  const first = protoGetBytes(halves, 1);
  const second = protoGetBytes(halves, 2);
  // Also catches a half that is missing or came as a number, so the result has 32 digits whenever
  // there is one.
  if (first?.length !== 8 || second?.length !== 8) throw new Error('GARMIN_FILE_REFERENCE');
  return bytesToHex(first) + bytesToHex(second);
}
