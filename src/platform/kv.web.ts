import { vaultDelete, vaultEntries, vaultGet, vaultSet, vaultWrite } from './browserVault';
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

/** What the browser hasn't got yet, by its name there; null is to be deleted. */
const unwritten = new Map<string, string | null>();

/** Writes all of it at once: one after the other, a long queue would hold up whoever waits for it. */
async function flush(): Promise<void> {
  if (unwritten.size === 0) return;
  const { encrypt } = (cipher ??= await openTextCipher());
  const texts = [...unwritten];
  unwritten.clear();
  const sealed = await Promise.all(
    texts.map(
      async ([name, text]): Promise<[string, string | null]> => [
        name,
        text === null ? null : await encrypt(text),
      ],
    ),
  );
  await vaultWrite(sealed).catch(async () => {
    // One that there is no room for keeps no other away.
    for (const each of sealed) await vaultWrite([each]).catch(() => undefined);
  });
}

function write(name: string, text: string | null): void {
  unwritten.set(name, text);
  later(flush);
}

export const storesWritten = (): Promise<void> => writes;

export function openSyncStore(id: string): SyncStore {
  const texts = table(id);
  const name = (key: string) => `${SYNC}${id}/${key}`;
  return {
    get: (key) => texts.get(key),
    set(key, text) {
      texts.set(key, text);
      write(name(key), text);
    },
    delete(key) {
      texts.delete(key);
      write(name(key), null);
    },
    clear() {
      texts.clear();
      for (const key of unwritten.keys()) if (key.startsWith(name(''))) unwritten.delete(key);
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
