import type { RecordingStore } from '#/platform/recordingStore';
import { RecordingStorageClass, type StorageParts } from './RecordingStorage';

/** A phone's storage that outlives the app, with the faults that phones have. */
export function createDisk() {
  const texts = new Map<string, string>();
  const disk = {
    texts,
    full: false,
    /** No store can be opened. */
    broken: false,
    written: 0,
    /** The app as it starts: everything but the disk is new. */
    storage: (parts: Partial<StorageParts> = {}) =>
      new RecordingStorageClass({
        prepare: async () => undefined,
        lock: async () => () => undefined,
        isLockedElsewhere: async () => false,
        former: () => null,
        idle: async () => undefined,
        freeSpace: async () => 1e12,
        open() {
          if (disk.broken) throw new Error('broken');
          return store;
        },
        ...parts,
      }),
  };
  const store: RecordingStore = {
    get: (key) => texts.get(key),
    keys: (prefix) => [...texts.keys()].filter((key) => key.startsWith(prefix)),
    entries: (prefix) => [...texts].filter(([key]) => key.startsWith(prefix)),
    readEntries: async (prefix) => store.entries(prefix),
    write(changes) {
      if (disk.full) throw new Error('database or disk is full');
      for (const [key, text] of Object.entries(changes)) {
        disk.written += text?.length ?? 0;
        if (text === null) texts.delete(key);
        else texts.set(key, text);
      }
    },
    reserve: () => undefined,
  };
  return disk;
}
