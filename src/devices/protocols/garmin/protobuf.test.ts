/*
 * Checks the small protobuf reader and writer against bytes worked out by hand. Besides the round
 * trips, it pins down which error each kind of broken input gives and where the limits on numbers
 * and sizes lie.
 */
import { expect, it } from 'vitest';
import {
  garminReferenceUuid,
  protoBytes,
  protoConcat,
  protoFields,
  protoGetBytes,
  protoGetNumber,
  protoNumber,
  protoVarint,
} from './protobuf';

const largest = Number.MAX_SAFE_INTEGER;

// 300 is 2 * 128 + 44, so 44 goes first with the top bit set, 0xac, and then 2. The largest value
// has 53 bits: seven groups of 7 and 4 more, which make the 15.
it.each([
  [0, [0]],
  [300, [0xac, 2]],
  [largest, [255, 255, 255, 255, 255, 255, 255, 15]],
])('writes %d as a varint and reads it back', (value, bytes) => {
  expect([...protoVarint(value)]).toEqual(bytes);
  expect(protoFields(Uint8Array.of(8, ...bytes)).get(1)).toEqual([value]);
});

it('keeps all values of a field in order and gives the first of the asked kind', () => {
  const five = new Uint8Array(5);
  const fields = protoFields(
    protoConcat(
      protoNumber(3, 100),
      protoBytes(43, five),
      protoNumber(3, 7),
      Uint8Array.of(0x2d, 1, 2, 3, 4, 0x31, 1, 2, 3, 4, 5, 6, 7, 8),
    ),
  );
  expect(fields.get(3)).toEqual([100, 7]);
  expect(protoGetNumber(fields, 3)).toBe(100);
  expect(protoGetBytes(fields, 3)).toBeUndefined();
  expect(protoGetBytes(fields, 43)).toEqual(five);
  expect(protoGetNumber(fields, 43)).toBeUndefined();
  // The key 0x2d is 5 * 8 + 5, a value of four bytes in field 5; 0x31 is 6 * 8 + 1, eight bytes in
  // field 6. Both come out as bytes, not numbers.
  expect(protoGetBytes(fields, 5)).toEqual(Uint8Array.of(1, 2, 3, 4));
  expect(protoGetBytes(fields, 6)).toHaveLength(8);
});

/**
 * Nine bytes that each announce another; a tenth may end the varint, an eleventh is too many.
 */
const filler = new Array(9).fill(128);
// Key 11 is field 1 with wire type 3, which is not read; key 10 promises 3 bytes and brings 2; key
// 0 has field number 0. The last number is 16 * 2^49 = 2^53, one above the largest.
it.each([
  ['GARMIN_PROTOBUF_TRUNCATED', [8, ...filler, 128, 0]],
  ['GARMIN_PROTOBUF_TRUNCATED', [8, 128]],
  ['GARMIN_PROTOBUF_TRUNCATED', [11]],
  ['GARMIN_PROTOBUF_TRUNCATED', [10, 3, 1, 2]],
  ['GARMIN_PROTOBUF_FIELD', [0, 0]],
  ['GARMIN_PROTOBUF_NUMBER', [8, 128, 128, 128, 128, 128, 128, 128, 16]],
])('fails with %s on %j', (code, bytes) => {
  expect(() => protoFields(Uint8Array.from(bytes))).toThrow(code);
});

it('accepts numbers written longer than they need, and refuses what it cannot write', () => {
  expect(protoFields(Uint8Array.of(8, ...filler, 0)).get(1)).toEqual([0]);
  for (const value of [-1, 0.5, largest + 1]) {
    expect(() => protoNumber(1, value)).toThrow('GARMIN_PROTOBUF_NUMBER');
  }
  // The size is refused before anything is parsed; otherwise these zeros would fail as field 0.
  expect(() => protoFields(new Uint8Array(1024 * 1024 + 1))).toThrow('GARMIN_PROTOBUF_SIZE');
});

it('reads what a file is known by', () => {
  // The first half has a fixed width of eight bytes (key 9), the second is bytes with a length;
  // either form will do.
  const halves = (first: number) =>
    protoConcat(
      Uint8Array.of(9, 0xab, 1, 2, 3, 4, 5, 6, 7),
      protoBytes(2, new Uint8Array(first).fill(0xcd)),
    );
  expect(garminReferenceUuid(protoBytes(1, halves(8)))).toBe('ab01020304050607cdcdcdcdcdcdcdcd');
  expect(() => garminReferenceUuid(protoBytes(1, halves(7)))).toThrow('GARMIN_FILE_REFERENCE');
  expect(() => garminReferenceUuid(protoNumber(1, 5))).toThrow('GARMIN_FILE_REFERENCE');
});
