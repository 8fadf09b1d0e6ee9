import type { FileSystem } from './files';
import { sha256Hex } from './hash';
import type { AsyncStore } from './kv';

/** Android reads no row above 2 MB and takes 50 MB in all, and a character may take 3 bytes. */
const LONGEST_ROW = 50_000;
const IN_FILE = 'xelto-in-file:';

type Files = Pick<FileSystem, 'documents' | 'exists' | 'readText' | 'writeText' | 'remove'>;

/** Keeps long texts in files of their own, and short ones in the store. */
export function keepLongTextsInFiles(store: AsyncStore, files: Files): AsyncStore {
  const fileOf = (key: string) => `${files.documents}/.xelto-text-${sha256Hex(key).slice(0, 32)}`;
  return {
    async get(key) {
      const text = await store.get(key);
      if (!text?.startsWith(IN_FILE)) return text;
      const path = fileOf(key);
      return (await files.exists(path)) ? files.readText(path) : null;
    },
    async set(key, text) {
      const path = fileOf(key);
      if (text.length > LONGEST_ROW) {
        await files.writeText(path, text);
        await store.set(key, IN_FILE);
      } else {
        await store.set(key, text);
        // Left behind, it is only never read again.
        await files.remove(path).catch(() => undefined);
      }
    },
    async remove(key) {
      await store.remove(key);
      await files.remove(fileOf(key));
    },
  };
}
