import { Gzip } from 'fflate';
import { joinBytes } from './joinBytes';
import { takeTurns } from './turns';

const PIECE = 64 * 1024;

/**
 * Compresses a long text piece by piece, so that the screen stays alive in between. The same text
 * gives the same bytes, whenever it is sent.
 */
export async function gzipText(text: string): Promise<Uint8Array<ArrayBuffer>> {
  const bytes = new TextEncoder().encode(text);
  const packed: Uint8Array[] = [];
  const gzip = new Gzip({ mtime: 0 }, (piece) => void packed.push(piece));
  const nextTurn = takeTurns();
  for (let from = 0; from < bytes.length; from += PIECE) {
    gzip.push(bytes.subarray(from, from + PIECE), from + PIECE >= bytes.length);
    await nextTurn();
  }
  return joinBytes(packed);
}
