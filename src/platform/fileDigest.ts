import type { FileSystem } from './files';
import { sha256Stream } from './hash';
import { takeTurns } from './turns';

const PIECE = 128 * 1024;

/** SHA-256 of a file of any size, in lower-case hexadecimal digits. */
export async function fileSha256(files: FileSystem, path: string): Promise<string> {
  const total = await files.size(path);
  const digest = sha256Stream();
  const nextTurn = takeTurns();
  for (let from = 0; from < total; from += PIECE) {
    digest.update(await files.readBytes(path, from, Math.min(PIECE, total - from)));
    await nextTurn();
  }
  return digest.hex();
}
