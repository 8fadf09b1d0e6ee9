/*
 * Feeds a framed file of four million bytes to the stream in small pieces and compares the time
 * with one copy of the frame.
 */
import { fileFrame } from '#/devices/protocols/igpsport/frames.fixture';
import { IgpStream } from '#/devices/protocols/igpsport/stream';
import { type Figure, fastest } from './figure';

const FILE = 4_000_000;
const NOTIFICATION = 244;

export async function bench(): Promise<Figure[]> {
  const frame = fileFrame(1, new Uint8Array(FILE));
  const pieces: Uint8Array[] = [];
  // Cut ahead of the timing; the last piece may be shorter than 244 bytes.
  for (let at = 0; at < frame.length; at += NOTIFICATION) {
    pieces.push(frame.slice(at, at + NOTIFICATION));
  }
  const copy = fastest(() => frame.slice());
  const received = fastest(() => {
    // A new stream for each run, so none starts with bytes left from before.
    const stream = new IgpStream();
    for (const piece of pieces) stream.push(piece);
  });
  return [
    {
      name: `activity of ${FILE / 1_000_000} MB in notifications, against one copy`,
      ratio: received / copy,
      aim: '≤ 10',
    },
  ];
}
