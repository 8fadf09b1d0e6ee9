/*
 * Times how the app takes in data from a watch, at two levels: finding frames in the radio's
 * pieces, and putting a file together from messages. The first is compared with a plain decoder
 * written here, the second with one copy of a file of the same size. Input is built before the
 * clock starts, except for the few opening and closing messages.
 */
import { cobsEncode, GarminFrames } from '#/devices/protocols/garmin/frames';
import { GarminMlPipe } from '#/devices/protocols/garmin/pipe';
import { type Figure, fastest, fastestAsync } from './figure';

/** What a watch sends of 2 MB of packed activities, as the radio brings it. */
function notifications(): Uint8Array[] {
  const packet = Uint8Array.from({ length: 4000 }, (_, at) => (at * 7919) >> 3);
  const frame = cobsEncode(packet);
  // Eight pieces carry one frame, the last of them shorter, since 4,000 bytes grow only slightly
  // when encoded. The 4,000 pieces thus bring 500 frames, or 2 MB.
  return Array.from({ length: 4000 }, (_, at) => frame.slice((at % 8) * 512, (at % 8) * 512 + 512));
}

/** The same frames, found and read one byte after the other. */
function readByteByByte(received: Uint8Array[]): Uint8Array[] {
  const frames: Uint8Array[] = [];
  let encoded: number[] = [];
  for (const piece of received) {
    for (const byte of piece) {
      // A zero only ever ends a frame, so no code read below can be zero and the loop over them
      // moves on each time.
      if (byte !== 0) {
        encoded.push(byte);
        continue;
      }
      const packet: number[] = [];
      for (let at = 0; at < encoded.length; ) {
        const code = encoded[at] as number;
        for (let next = at + 1; next < at + code; next += 1) packet.push(encoded[next] as number);
        at += code;
        // A code counts itself and the bytes up to the next zero, which is put back here. 3 17 34
        // 2 51 becomes 17 34 0 51. Code 255 stands for a full block without a zero, and the end of
        // the frame adds none.
        if (code < 255 && at < encoded.length) packet.push(0);
      }
      // Two zeros in a row leave nothing between them, which is not a frame.
      if (encoded.length > 0) frames.push(Uint8Array.from(packet));
      encoded = [];
    }
  }
  return frames;
}

const MEGABYTE = 1024 * 1024;
const TAG = [2, 0, 0, 0, 0, 0, 0, 0];

async function receiveFile(piece: Uint8Array): Promise<Uint8Array> {
  const pipe = new GarminMlPipe(async () => undefined);
  // The promise is only returned at the end: waiting for it here would hold back the messages that
  // it needs.
  const file = pipe.receive(1, new AbortController().signal, () => undefined);
  await pipe.message(Uint8Array.of(0, 1, ...TAG, 24, 32, 0, 5, 0));
  await pipe.message(Uint8Array.of(5, 0, 0, 0));
  // The first byte of each piece is not counted as content. At 511 bytes a piece, it takes 2,053
  // of them to reach a megabyte, and the last goes slightly over.
  for (let size = 0; size < MEGABYTE; size += piece.length - 1) await pipe.message(piece);
  await pipe.message(Uint8Array.of(0, 3, ...TAG, 24, 32, 5, 0));
  return file;
}

export async function bench(): Promise<Figure[]> {
  const received = notifications();
  const frames = fastest(() => {
    const reader = new GarminFrames();
    for (const piece of received) reader.push(piece);
  });
  const file = new Uint8Array(MEGABYTE).fill(5);
  const piece = new Uint8Array(512).fill(5);
  // Here the app's time is the divisor, so a higher ratio is better, unlike in the figure after
  // it.
  return [
    {
      name: 'frames of 2 MB, read byte by byte against as the app does',
      ratio: fastest(() => readByteByByte(received)) / frames,
      aim: '≥ 4',
    },
    {
      name: 'a file of 1 MB in pieces of 511 bytes, against one copy of it',
      ratio: (await fastestAsync(() => receiveFile(piece))) / fastest(() => file.slice()),
      aim: '≤ 10',
    },
  ];
}
