import { Gzip } from 'fflate';

const PIECE = 64 * 1024;

/** Compresses a long text in pieces, so that the screen stays alive in between. */
export async function gzipInPieces(text: string): Promise<Uint8Array<ArrayBuffer>> {
  const bytes = new TextEncoder().encode(text);
  const packed: Uint8Array[] = [];
  const gzip = new Gzip((piece) => void packed.push(piece));
  for (let from = 0; from < bytes.length; from += PIECE) {
    gzip.push(bytes.subarray(from, from + PIECE), from + PIECE >= bytes.length);
    await new Promise((resolve) => setTimeout(resolve, 0));
  }
  const whole = new Uint8Array(packed.reduce((length, piece) => length + piece.length, 0));
  let at = 0;
  for (const piece of packed) {
    whole.set(piece, at);
    at += piece.length;
  }
  return whole;
}
