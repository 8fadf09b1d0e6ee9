import { Inflate } from 'pako';
import { joinBytes } from '#/platform/joinBytes';
import { takeTurns } from '#/platform/turns';
import { validateFitInTurns } from '../fit/validateFit';
import { LARGEST_ACTIVITY } from './workoutItem';

/** A few packed bytes can hold a thousand times as many: that much at most comes of one push. */
const PIECE = 1024;
const UNPACKED_PIECE = 64 * 1024;

/** The FIT file in what a watch sent; without a window it came as it is. */
export async function inflateGarminFile(bytes: Uint8Array, windowBits: number) {
  const file = windowBits === 0 ? bytes : await unpack(bytes, windowBits);
  await validateFitInTurns(file);
  return file;
}

async function unpack(bytes: Uint8Array, windowBits: number): Promise<Uint8Array> {
  const broken = () => new Error('GARMIN_COMPRESSION');
  if (windowBits < 8 || windowBits > 15) throw broken();
  const inflate = new Inflate({ windowBits, chunkSize: UNPACKED_PIECE });
  const pieces: Uint8Array[] = [];
  let size = 0;
  inflate.onData = (piece) => {
    size += piece.length;
    // Thrown from in here it ends the work at once, however much is still packed.
    if (size > LARGEST_ACTIVITY) throw new Error('GARMIN_FILE_SIZE');
    pieces.push(piece);
  };
  const nextTurn = takeTurns();
  for (let from = 0; from < bytes.length && !inflate.ended; from += PIECE) {
    inflate.push(bytes.subarray(from, from + PIECE));
    await nextTurn();
  }
  if (!inflate.ended || inflate.err) throw broken();
  return joinBytes(pieces);
}
