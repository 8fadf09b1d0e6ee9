import type { FileSystem } from '#/platform/files';
import type { AsyncStore, SyncStore } from '#/platform/kv';
import { createDurableStore } from './durableStore';
import { createSealedTexts } from './sealedTexts';

/** What a test may do to one of the phone's places. */
export interface Trouble {
  /** Reads, writes or removals that fail. */
  get?: boolean;
  set?: boolean;
  remove?: boolean;
  /** Writes that are taken but read back as something else. */
  garbles?: boolean;
  /** Cannot even be opened. */
  closed?: boolean;
  /** Held back until this settles. */
  until?: Promise<unknown>;
}

const broken = (name: string) => new Error(`${name} is broken`);

/** The places of one phone. They outlive an app that is "started again" upon them. */
export function createPhone() {
  const trouble: Record<'sync' | 'async' | 'file' | 'key', Trouble> = {
    sync: {},
    async: {},
    file: {},
    key: {},
  };
  const texts = {
    sync: new Map<string, string>(),
    async: new Map<string, string>(),
    file: new Map<string, string>(),
  };
  /** Changes that still reach the phone before the app is killed. */
  const life = { changes: Number.POSITIVE_INFINITY };

  function change(
    place: keyof typeof texts,
    failing: boolean | undefined,
    apply: () => void,
  ): void {
    if (failing) throw broken(place);
    life.changes -= 1;
    if (life.changes >= 0) apply();
  }

  const syncStore: SyncStore = {
    get(key) {
      if (trouble.sync.get) throw broken('sync');
      return texts.sync.get(key);
    },
    set: (key, text) =>
      change('sync', trouble.sync.set, () =>
        texts.sync.set(key, trouble.sync.garbles ? '"rubbish"' : text),
      ),
    delete: (key) => change('sync', trouble.sync.remove, () => texts.sync.delete(key)),
    clear: () => change('sync', trouble.sync.remove, () => texts.sync.clear()),
  };

  const asyncStore: AsyncStore = {
    async get(key) {
      const text = texts.async.get(key) ?? null;
      await trouble.async.until;
      if (trouble.async.get) throw broken('async');
      return text;
    },
    async set(key, text) {
      await trouble.async.until;
      change('async', trouble.async.set, () => texts.async.set(key, text));
    },
    async remove(key) {
      await trouble.async.until;
      change('async', trouble.async.remove, () => texts.async.delete(key));
    },
  };

  const files: Pick<FileSystem, 'documents' | 'exists' | 'readText' | 'writeText' | 'remove'> = {
    documents: 'file:///documents',
    exists: async (path) => texts.file.has(path),
    async readText(path) {
      if (trouble.file.get) throw broken('file');
      return texts.file.get(path) ?? '';
    },
    async writeText(path, text) {
      await trouble.file.until;
      change('file', trouble.file.set, () => texts.file.set(path, text));
    },
    async remove(path) {
      change('file', trouble.file.remove, () => texts.file.delete(path));
    },
  };

  const createTexts = () =>
    createSealedTexts(async () => {
      if (trouble.key.get) throw new Error('The key storage is locked');
      return {
        encrypt: async (text) => `xenc1:key:${btoa(encodeURIComponent(text))}`,
        decrypt: async (text) =>
          text.startsWith('xenc1:key:') ? decodeURIComponent(atob(text.slice(10))) : null,
      };
    });

  return {
    trouble,
    texts,
    life,
    syncStore,
    files,
    createTexts,
    /** A store as a freshly started app opens it. */
    openDurable: () =>
      createDurableStore({
        openSync: () => {
          if (trouble.sync.closed) throw broken('sync');
          return syncStore;
        },
        async: asyncStore,
        texts: createTexts(),
      }),
  };
}

export type Phone = ReturnType<typeof createPhone>;

/** A promise that the test settles. */
export function gate() {
  let open = () => {};
  const opened = new Promise<void>((resolve) => {
    open = resolve;
  });
  return { opened, open };
}
