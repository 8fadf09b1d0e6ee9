/*
 * Feeds inflateGarminFile with streams from Node's zlib, and checks that it gives back the very
 * file or fails with a fixed code.
 */
import { deflateSync } from 'node:zlib';
import { expect, it } from 'vitest';
import { typedFit } from '../fit/fit.fixture';
import { inflateGarminFile } from './inflate';

const file = typedFit(4, 200_000);
/**
 * Packed with zlib's default window of 15, so naming 9 is too small for it and must fail.
 */
const packed = deflateSync(file);

it('unpacks with the window that the watch names', async () => {
  expect(await inflateGarminFile(packed, 15)).toEqual(file);
  expect(await inflateGarminFile(deflateSync(file, { windowBits: 9 }), 9)).toEqual(file);
  // Window 0 means not packed: the same array comes back, not a copy.
  expect(await inflateGarminFile(file, 0)).toBe(file);
});

it.each([
  ['a window out of range', packed, 16, 'GARMIN_COMPRESSION'],
  ['a stream with a larger window than named', packed, 9, 'GARMIN_COMPRESSION'],
  ['an unfinished stream', packed.subarray(0, -1), 15, 'GARMIN_COMPRESSION'],
  ['a wrong checksum', Buffer.from(packed).fill(0, packed.length - 1), 15, 'GARMIN_COMPRESSION'],
  ['what is no FIT file', deflateSync(Buffer.from('a text, and no ride')), 15, 'IGP_FIT_HEADER'],
])('refuses %s', async (_, bytes, window, code) => {
  await expect(inflateGarminFile(bytes, window)).rejects.toThrow(code);
});

it('stops at the largest size, however much more a small file holds', async () => {
  // Zeros pack about a thousand to one, so these 64 MiB arrive as some 64 KiB.
  const bomb = deflateSync(Buffer.alloc(64 * 1024 * 1024));
  // Whoever unpacked it to the end would find that the end is missing.
  await expect(inflateGarminFile(bomb.subarray(0, -9), 15)).rejects.toThrow('GARMIN_FILE_SIZE');
});
