import { Deflate } from 'pako';
import { takeTurns } from './turns';

const PIECE = 8 * 1024;

/** The best packing takes the phones' script engine more than twice as long, for a tenth less. */
const LEVEL = 3;

/**
 * Compresses a long text piece by piece, so that the screen stays alive in between. The same text
 * gives the same bytes, whenever it is sent.
 */
export async function gzipText(text: string): Promise<Uint8Array<ArrayBuffer>> {
  const bytes = new TextEncoder().encode(text);
  const deflate = new Deflate({ gzip: true, level: LEVEL });
  const nextTurn = takeTurns();
  for (let from = 0; from < bytes.length; from += PIECE) {
    deflate.push(bytes.subarray(from, from + PIECE), from + PIECE >= bytes.length);
    await nextTurn();
  }
  return deflate.result;
}
