/*
 * Checks encoding and decoding against fixed byte rows and against each other, then the ways a
 * stream can arrive: cut anywhere, begun in mid-frame, damaged or without an end.
 */
import { expect, it } from 'vitest';
import { cobsEncode, GarminFrames } from './frames';

/**
 * Counts from 1 to 255 and starts over, so it never holds a zero.
 */
const run = (length: number) => Uint8Array.from({ length }, (_, at) => (at % 255) + 1);
const started = () => {
  const frames = new GarminFrames();
  frames.push(Uint8Array.of(0));
  return frames;
};

// A block holds at most 254 bytes, after the code 255, which stands for no zero; so a packet of
// 254 such bytes is followed by an empty block, 1.
it.each([
  { packet: [], framed: [0, 1, 0] },
  { packet: [0], framed: [0, 1, 1, 0] },
  { packet: [17, 0, 34], framed: [0, 2, 17, 2, 34, 0] },
  { packet: run(254), framed: [0, 255, ...run(254), 1, 0] },
  { packet: run(255), framed: [0, 255, ...run(254), 2, 255, 0] },
  { packet: [...run(254), 0, 5], framed: [0, 255, ...run(254), 1, 2, 5, 0] },
])('frames $packet.length bytes as the standard says, and back', ({ packet, framed }) => {
  expect([...cobsEncode(Uint8Array.from(packet))]).toEqual([...framed]);
  expect(new GarminFrames().push(Uint8Array.from(framed))).toEqual([Uint8Array.from(packet)]);
});

it('finds the frames however they are cut', () => {
  const first = Uint8Array.from({ length: 5000 }, (_, at) => (at * at) % 7);
  const stream = [...cobsEncode(first), ...cobsEncode(Uint8Array.of(9))];
  const whole = new GarminFrames().push(Uint8Array.from(stream));
  expect(whole).toEqual([first, Uint8Array.of(9)]);
  const frames = new GarminFrames();
  expect(stream.flatMap((byte) => frames.push(Uint8Array.of(byte)))).toEqual(whole);
});

it('passes over half a frame at the beginning', () => {
  expect(new GarminFrames().push(Uint8Array.of(8, 8, 0, 2, 5, 0))).toEqual([Uint8Array.of(5)]);
});

it('goes on after a damaged frame and after an endless one', () => {
  const frames = started();
  // Code 9 points past the two bytes of its frame; the zero that ends it also begins the next.
  expect(() => frames.push(Uint8Array.of(9, 1, 0))).toThrow('GARMIN_COBS');
  expect(frames.push(Uint8Array.of(2, 5, 0))).toEqual([Uint8Array.of(5)]);
  // Exactly the longest frame still fits; one byte more drops it, and what comes up to the next
  // zero is skipped.
  frames.push(new Uint8Array(65_536).fill(1));
  expect(() => frames.push(Uint8Array.of(1))).toThrow('GARMIN_LENGTH');
  expect(frames.push(Uint8Array.of(3, 3, 0, 2, 6, 0))).toEqual([Uint8Array.of(6)]);
});
