import {
  type AsyncStore,
  asyncStore,
  openSyncStore,
  prepareStores,
  type SyncStore,
} from '#/platform/kv';
import { createQueue } from './queue';
import { type SealedTexts, sealedTexts } from './sealedTexts';

/** Keys that more than one part of the app reads. */
export const StorageKeys = {
  TOKEN: 'token',
  CALENDAR_LAST_DATE: 'calendar_last_date',
} as const;

export interface StoredCopy {
  source: 'sync' | 'async';
  value: unknown;
}

export interface DurableStoreParts {
  /** Opens the store that answers at once; everything in it is encrypted by the platform. */
  openSync: () => SyncStore;
  async: AsyncStore;
  texts: SealedTexts;
}

/**
 * Small values that survive a restart. Each is written to two stores, so that one of them may
 * fail: a write or a removal counts when either took it, and what the other still holds is then
 * not believed for the rest of the run.
 */
export function createDurableStore({ openSync, async, texts }: DurableStoreParts) {
  let opened: SyncStore | null | undefined;
  /** The store that alone knows a key after the other one failed to follow. */
  const believed = new Map<string, StoredCopy['source']>();
  /** Changes of a key that have begun and not ended, so that a slow read never undoes one. */
  const changing = new Map<string, number>();
  /** What is done to a key in the asynchronous store happens in the order it was asked for. */
  const queues = new Map<string, ReturnType<typeof createQueue>>();

  async function syncStore(): Promise<SyncStore | null> {
    if (opened !== undefined) return opened;
    try {
      await texts.ready();
    } catch {
      return null; // Nothing can be read yet. A store that fails to open is given up for good.
    }
    if (opened === undefined) {
      try {
        opened = openSync();
      } catch {
        opened = null;
      }
    }
    return opened;
  }

  function inTurn<T>(key: string, work: () => Promise<T>): Promise<T> {
    const queue = queues.get(key) ?? createQueue();
    queues.set(key, queue);
    return queue(work);
  }

  function readSync(store: SyncStore | null, key: string): string | undefined {
    if (!store || believed.get(key) === 'async') return undefined;
    try {
      return store.get(key);
    } catch {
      return undefined;
    }
  }

  async function readAsync(key: string): Promise<string | null> {
    if (believed.get(key) === 'sync') return null;
    const text = await async.get(key);
    return text === null ? null : texts.unseal(text);
  }

  async function change(
    key: string,
    verb: 'persist' | 'remove',
    inSync: (store: SyncStore) => boolean,
    inAsync: () => Promise<void>,
  ): Promise<void> {
    const store = await syncStore();
    changing.set(key, (changing.get(key) ?? 0) + 1);
    let failure: unknown;
    let syncDone = false;
    try {
      syncDone = store !== null && inSync(store);
    } catch (error) {
      failure = error;
    }
    await inTurn(key, async () => {
      let asyncDone = true;
      try {
        await inAsync();
      } catch (error) {
        asyncDone = false;
        failure = error;
      }
      const later = (changing.get(key) ?? 1) - 1;
      changing.set(key, later);
      if (!syncDone && !asyncDone) {
        throw failure instanceof Error ? failure : new Error(`[Storage] Failed to ${verb} ${key}`);
      }
      if (later > 0) return; // That change settles whom to believe.
      if (!asyncDone) believed.set(key, 'sync');
      else if (syncDone || !store || deleted(store, key)) believed.delete(key);
      else believed.set(key, 'async');
    });
  }

  /** Brings a value that only the asynchronous store has to where the next read finds it at once. */
  function copyToSync(store: SyncStore, key: string, text: string): void {
    try {
      if (store.get(key) !== undefined) return;
      store.set(key, text);
      if (store.get(key) === text) return;
    } catch {
      // As good as not written.
    }
    if (!deleted(store, key)) believed.set(key, 'async');
  }

  return {
    async addToStorage({ key, value }: { key: string; value: unknown }): Promise<void> {
      const text = JSON.stringify(value) as string | undefined;
      if (text === undefined) {
        throw new Error(`[Storage] Cannot persist undefined value for ${key}`);
      }
      await change(
        key,
        'persist',
        (store) => {
          store.set(key, text);
          return store.get(key) === text;
        },
        async () => async.set(key, await texts.seal(text)),
      );
    },

    async getFromStorage<T = unknown>({
      key,
      defaultValue = null,
    }: {
      key: string;
      defaultValue?: T | null;
    }): Promise<T | null> {
      const store = await syncStore();
      const found = readSync(store, key);
      if (found !== undefined) return decode(found) as T;
      return inTurn(key, async () => {
        let text: string | null;
        try {
          text = readSync(store, key) ?? (await readAsync(key));
        } catch (error) {
          if (store) return defaultValue;
          throw error;
        }
        if (text === null) return defaultValue;
        if (store && !changing.get(key) && !believed.has(key)) copyToSync(store, key, text);
        return decode(text) as T;
      });
    },

    async removeFromStorage({ key }: { key: string }): Promise<void> {
      await change(
        key,
        'remove',
        (store) => {
          store.delete(key);
          return true;
        },
        () => async.remove(key),
      );
    },

    /** What each store holds for the key, for callers that choose among differing copies. */
    async getStorageCopies({ key }: { key: string }): Promise<StoredCopy[]> {
      const [store, inAsync] = await Promise.all([
        syncStore(),
        inTurn(key, () => readAsync(key)).catch(() => null),
      ]);
      const inSync = readSync(store, key);
      const copies: StoredCopy[] = [];
      if (inSync !== undefined) copies.push({ source: 'sync', value: decode(inSync) });
      if (inAsync !== null) copies.push({ source: 'async', value: decode(inAsync) });
      return copies;
    },
  };
}

export type DurableStore = ReturnType<typeof createDurableStore>;

function deleted(store: SyncStore, key: string): boolean {
  try {
    store.delete(key);
    return store.get(key) === undefined;
  } catch {
    return false;
  }
}

/** Texts that were put into a store by other means are no JSON and stand for themselves. */
function decode(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}

export const { addToStorage, getFromStorage, removeFromStorage, getStorageCopies } =
  createDurableStore({
    openSync: () => openSyncStore('xelto-durable-storage'),
    async: asyncStore,
    texts: {
      ...sealedTexts,
      ready: async () => {
        await prepareStores();
        await sealedTexts.ready();
      },
    },
  });
