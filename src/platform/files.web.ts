/*
 * Keeps files as entries of the browser's store, under a prefix and their path. A value is the
 * time of writing, a colon and the bytes in Base64; `write` builds it and `open` takes it apart.
 * Directories exist only as the beginnings of keys, which `inside` looks up for listing, removing
 * and moving. Appending reads the whole file and writes it anew, so one append to a path has to
 * end before the next begins.
 */
import { fromBase64, toBase64 } from './base64';
import { vaultDelete, vaultEntries, vaultGet, vaultSet } from './browserVault';
import type { FileSystem } from './files';
import { sha256Hex } from './hash';
import { joinBytes } from './joinBytes';

/** A page has no directories: its documents are values of the browser's store. */
const NAME = 'file/';

interface Kept {
  writtenAt: number;
  bytes: Uint8Array;
}

/**
 * Fails for a path without an entry, and so do size, time, digest and reading. "1700:AQID" gives
 * the time 1700 and the bytes 1, 2, 3; Base64 has no colon, so the split is clear.
 */
async function open(path: string): Promise<Kept> {
  const text = await vaultGet(NAME + path);
  if (text === undefined) throw new Error(`${path} is not there`);
  const [writtenAt, data = ''] = text.split(':');
  return { writtenAt: Number(writtenAt), bytes: fromBase64(data) };
}

/** A full store fails with the code that files have for it. */
const write = (path: string, bytes: Uint8Array): Promise<void> =>
  vaultSet(NAME + path, `${Date.now()}:${toBase64(bytes)}`).catch((error) => {
    if (error?.name !== 'QuotaExceededError') throw error;
    throw Object.assign(new Error(error.message), { code: 'ENOSPC' });
  });

/**
 * The slash at the end keeps "rides2/a" out of what is inside "rides".
 */
const inside = async (path: string): Promise<string[]> =>
  (await vaultEntries(`${NAME}${path}/`)).map(([name]) => name.slice(NAME.length));

export const files: FileSystem = {
  documents: 'browser:/documents',
  // What is on its way to somewhere else stays in the page's memory.
  caches: null,
  exists: async (path) => (await vaultGet(NAME + path)) !== undefined,
  size: async (path) => (await open(path)).bytes.length,
  writtenAt: async (path) => (await open(path)).writtenAt,
  sha256: async (path) => sha256Hex((await open(path)).bytes),
  readText: async (path) => new TextDecoder().decode((await open(path)).bytes),
  writeText: (path, text) => write(path, new TextEncoder().encode(text)),
  async readBytes(path, from = 0, length) {
    const { bytes } = await open(path);
    // From 1 with a length of 3 ends before 4; without a length it goes to the end.
    return bytes.slice(from, length === undefined ? undefined : from + length);
  },
  writeBytes: write,
  async appendBytes(path, bytes) {
    const before = (await files.exists(path)) ? [(await open(path)).bytes] : [];
    await write(path, joinBytes([...before, bytes]));
  },
  makeDirectory: async () => undefined,
  // Only the first part below the folder counts: "deep/b" and "deep/c" both give "deep", which the
  // set keeps once.
  list: async (path) => [
    ...new Set((await inside(path)).map((each) => each.slice(path.length + 1).split('/')[0] ?? '')),
  ],
  async remove(path) {
    for (const each of [path, ...(await inside(path))]) await vaultDelete(NAME + each);
  },
  async move(from, to) {
    await files.remove(to);
    // A directory has no entry of its own and is passed over. Each value is stored under its new
    // key before the old one is deleted, and keeps its time of writing.
    for (const each of [from, ...(await inside(from))]) {
      const text = await vaultGet(NAME + each);
      if (text === undefined) continue;
      await vaultSet(NAME + to + each.slice(from.length), text);
      await vaultDelete(NAME + each);
    }
  },
  freeSpace: async () => (await globalThis.navigator?.storage?.estimate?.())?.quota ?? 0,
};
