/*
 * Carries out the app's file operations on a fresh temporary folder through Node. File addresses
 * come in, are turned into plain paths just before each call, and both root folders are the same
 * one. Call dispose when done, as it deletes that folder with all it holds.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import * as fs from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import type { FileSystem } from './files';
import { sha256Hex } from './hash';

/** A real folder in place of the phone's, for tests. Its paths are addresses, as on a phone. */
export function openNodeFiles(): FileSystem & { documents: string; dispose(): void } {
  const root = mkdtempSync(join(tmpdir(), 'xelto-files-'));
  const at = (path: string) => fileURLToPath(path);
  const exists = (path: string) =>
    fs.stat(at(path)).then(
      () => true,
      () => false,
    );
  // Makes the folders above the file first, so a test can write to a deep path at once. The flag
  // 'w' replaces the content, 'a' adds to its end.
  const write = async (path: string, data: Uint8Array | string, flag = 'w') => {
    await fs.mkdir(dirname(at(path)), { recursive: true });
    await fs.writeFile(at(path), data, { flag });
  };
  const readBytes: FileSystem['readBytes'] = async (path, from = 0, length) => {
    const file = await fs.open(at(path));
    try {
      const bytes = new Uint8Array(length ?? (await file.stat()).size - from);
      const { bytesRead } = await file.read(bytes, 0, bytes.length, from);
      // The array is cut to what was read: from 8 with a length of 5, a file of 10 bytes gives 2.
      return bytes.subarray(0, bytesRead);
    } finally {
      await file.close();
    }
  };
  return {
    documents: pathToFileURL(root).href,
    caches: pathToFileURL(root).href,
    exists,
    readBytes,
    size: async (path) => (await fs.stat(at(path))).size,
    writtenAt: async (path) => (await fs.stat(at(path))).mtimeMs,
    sha256: async (path) => sha256Hex(await fs.readFile(at(path))),
    readText: (path) => fs.readFile(at(path), 'utf8'),
    writeText: (path, text) => write(path, text),
    writeBytes: (path, bytes) => write(path, bytes),
    appendBytes: (path, bytes) => write(path, bytes, 'a'),
    makeDirectory: async (path) => void (await fs.mkdir(at(path), { recursive: true })),
    list: (path) => fs.readdir(at(path)),
    remove: (path) => fs.rm(at(path), { recursive: true, force: true }),
    async move(from, to) {
      // The target goes first, since a rename fails onto a folder that isn't empty. A missing
      // target is fine.
      await fs.rm(at(to), { recursive: true, force: true });
      await fs.rename(at(from), at(to));
    },
    freeSpace: async () => 1e12,
    dispose: () => rmSync(root, { recursive: true, force: true }),
  };
}
