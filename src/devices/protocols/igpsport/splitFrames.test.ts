/*
 * Covers the iGS520's way of talking: knowing it by name, making its headers, joining headers and
 * contents that arrive apart, and building a file from many frames. The fixtures make whole
 * frames, which the tests cut after the 20 bytes of the header.
 */
import { expect, it } from 'vitest';
import { fitFile } from '../fit/fit.fixture';
import { ackFrame, bytesAt, dataFrame, hex, varint } from './frames.fixture';
import { isIgp520 } from './igp520';
import { Igp520File } from './splitFile';
import { Igp520Stream, igp520Header } from './splitFrames';

it.each([
  ['iGS520', true],
  [' igs_520 ', true],
  ['IGS 520', true],
  ['iGS-520', true],
  ['iGS520 Pro', false],
  ['iGPSPORT iGS520', false],
  ['iGS5200', false],
  ['iGS  520', false],
  [undefined, false],
])('tells whether %s sends split frames', (name, expected) => {
  expect(isIgp520(name)).toBe(expected);
});

it('sends a header without the mark of whole frames', () => {
  // The two frames differ only in their marker, so equality also shows that the header was sealed
  // anew.
  const frame = dataFrame(6, 1, [8, 6], { marker: 0x55 });
  expect(igp520Header(frame)).toEqual(dataFrame(6, 1, [8, 6]).slice(0, 20));
});

const first = dataFrame(6, 4, [1, 2, 3]);
const second = dataFrame(6, 4, [4, 5]);
const head = (frame: Uint8Array) => frame.slice(0, 20);
const body = (frame: Uint8Array) => frame.slice(20);

// The contents are 3 and 2 bytes long. In the first case they come as 1 and 4 bytes, so the second
// push completes the first frame and leaves 2 bytes waiting for the second header. In the last
// case one push of 5 bytes completes both frames.
it.each<[string, [number, Uint8Array][]]>([
  [
    'header first',
    [
      [1, head(first)],
      [2, hex('01')],
      [2, hex('02 03 04 05')],
      [1, head(second)],
    ],
  ],
  [
    'contents first',
    [
      [2, body(first)],
      [1, head(first)],
      [1, head(second)],
      [2, body(second)],
    ],
  ],
  [
    'both headers first',
    [
      [1, head(first)],
      [1, head(second)],
      [2, hex('01 02 03 04 05')],
    ],
  ],
])('brings headers and contents together, %s', (_, pushes) => {
  const stream = new Igp520Stream();
  const done = pushes.flatMap(([channel, bytes]) => stream.push(channel, bytes));
  expect(done.map(({ frame }) => frame)).toEqual([first, second]);
  expect(done[0]?.ack).toEqual(hex('02 06 FF FF 04 FF FF 00 FF FF FF FF FF FF FF FF FF FF FF 2E'));
});

it('refuses what does not fit together', () => {
  const stream = new Igp520Stream();
  // A sound acknowledgement is taken in silence: it brings no frame.
  expect(stream.push(1, ackFrame(6, 1))).toEqual([]);
  expect(() => stream.push(1, head(first).slice(1))).toThrow('IGP_HEADER_CRC');
  // Channel 4 lies just past the last one.
  expect(() => stream.push(4, hex('01'))).toThrow('IGP_HEADER');
  stream.push(1, head(first));
  // The length fits but the checksum doesn't. Header and contents are used up all the same, so the
  // count below starts from none.
  expect(() => stream.push(2, hex('01 02 04'))).toThrow('IGP_PAYLOAD_CRC');
  // Without contents the headers pile up: 32 are kept, the next is refused.
  for (let count = 0; count < 32; count += 1) stream.push(1, head(first));
  expect(() => stream.push(1, head(first))).toThrow('IGP_FRAME_LIMIT');
  // Without this, the waiting headers would use up part of the contents pushed next.
  stream.reset();
  stream.push(2, new Uint8Array(65_535));
  expect(() => stream.push(2, hex('01'))).toThrow('IGP_FRAME_LIMIT');
});

/**
 * Fields 1 and 2 hold command and step, 3 the timestamp and 4 the piece; `more` adds fields that
 * don't belong. Sequence 2 means that more follows, 3 that this is the last.
 */
const piece = (time: number, bytes: ArrayLike<number>, sequence = 2, more: number[] = []) =>
  dataFrame(
    6,
    4,
    [8, 6, 16, 4, ...bytesAt(3, [8, ...varint(time)]), ...bytesAt(4, bytes), ...more],
    {
      sequence,
    },
  );

it('joins a file from its frames', () => {
  const whole = fitFile([1, 2, 3, 4, 5]);
  const file = new Igp520File(7);
  expect(file.push(piece(7, whole.slice(0, 8)))).toBeUndefined();
  expect(file.push(piece(7, whole.slice(8, 10)))).toBeUndefined();
  expect(file.receivedBytes).toBe(10);
  expect(file.push(piece(7, whole.slice(10), 3))).toEqual(whole);
});

// The last case is marked as the end while its file is cut short, so it fails only when the whole
// is validated.
it.each([
  ['another activity', piece(8, [1]), 'IGP_FILE_ID'],
  ['two pieces at once', piece(7, [1], 2, bytesAt(4, [2])), 'IGP_FILE_METADATA'],
  ['no piece', piece(7, []), 'IGP_FILE_SIZE'],
  ['an end too soon', piece(7, fitFile([1, 2]).slice(0, 15), 3), 'IGP_FIT_LENGTH'],
])('refuses a frame with %s', (_, frame, code) => {
  expect(() => new Igp520File(7).push(frame)).toThrow(code);
});
