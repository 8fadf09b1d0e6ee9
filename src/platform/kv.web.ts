import { vaultDelete, vaultEntries, vaultGet, vaultSet } from './browserVault';
import { openTextCipher, type TextCipher } from './cipher';
import type { AsyncStore, SyncStore } from './kv';
import { isEncryptedText } from './sealedText';

const SYNC = 'sync/';
const ASYNC = 'async/';

// Synchronous stores answer from memory; the browser's copy follows behind, encrypted.
const memory = new Map<string, Map<string, string>>();
let preparing: Promise<void> | undefined;
let cipher: TextCipher | undefined;
let writes: Promise<void> = Promise.resolve();

export function prepareStores(): Promise<void> {
  preparing ??= (async () => {
    const [opened, entries] = await Promise.all([openTextCipher(), vaultEntries(SYNC)]);
    cipher = opened;
    for (const [name, sealed] of entries) {
      const text = isEncryptedText(sealed) ? await opened.decrypt(sealed) : sealed;
      const cut = name.indexOf('/', SYNC.length);
      if (text !== null) table(name.slice(SYNC.length, cut)).set(name.slice(cut + 1), text);
    }
  })();
  preparing.catch(() => {
    preparing = undefined;
  });
  return preparing;
}

function table(id: string): Map<string, string> {
  let texts = memory.get(id);
  if (!texts) memory.set(id, (texts = new Map()));
  return texts;
}

function later(write: () => Promise<void>): void {
  writes = writes.then(write).catch(() => undefined);
}

export const storesWritten = (): Promise<void> => writes;

export function openSyncStore(id: string): SyncStore {
  const texts = table(id);
  const name = (key: string) => `${SYNC}${id}/${key}`;
  const remove = (key: string) => {
    texts.delete(key);
    later(() => vaultDelete(name(key)));
  };
  return {
    get: (key) => texts.get(key),
    set(key, text) {
      texts.set(key, text);
      later(async () => {
        cipher ??= await openTextCipher();
        // Only the latest text of a key is worth writing.
        if (texts.get(key) === text) await vaultSet(name(key), await cipher.encrypt(text));
      });
    },
    delete: remove,
    clear() {
      texts.clear();
      later(async () => {
        for (const [stored] of await vaultEntries(`${SYNC}${id}/`)) {
          if (!texts.has(stored.slice(name('').length))) await vaultDelete(stored);
        }
      });
    },
  };
}

/**
 * Whoever changes both stores and waits for this one may close the page afterwards: by then the
 * synchronous store's change has been written too.
 */
export const asyncStore: AsyncStore = {
  get: async (key) => (await vaultGet(ASYNC + key)) ?? null,
  async set(key, text) {
    await vaultSet(ASYNC + key, text);
    await writes;
  },
  async remove(key) {
    await vaultDelete(ASYNC + key);
    await writes;
  },
};
