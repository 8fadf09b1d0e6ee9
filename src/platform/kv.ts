import AsyncStorage from '@react-native-async-storage/async-storage';
import { createMMKV, deleteMMKV, existsMMKV } from 'react-native-mmkv';
import { toBase64 } from './base64';
import { files } from './files';
import { sha256Hex } from './hash';
import { keepLongTextsInFiles } from './longTexts';
import { storageKey } from './storageKey';

/** A store of texts that answers at once. Everything in it lies encrypted on the phone. */
export interface SyncStore {
  get(key: string): string | undefined;
  set(key: string, text: string): void;
  delete(key: string): void;
  /** Empties the whole instance, whatever keys it holds. */
  clear(): void;
}

/** The phone's plain asynchronous store. It encrypts nothing: callers do. */
export interface AsyncStore {
  get(key: string): Promise<string | null>;
  set(key: string, text: string): Promise<void>;
  remove(key: string): Promise<void>;
}

/** To be awaited once before the first synchronous store is opened. */
export const prepareStores = async (): Promise<void> => undefined;

/** Waits until the synchronous stores have on disk what they were given: browsers write it behind. */
export const storesWritten = async (): Promise<void> => undefined;

export function openSyncStore(id: string): SyncStore {
  const encryptionKey = toBase64(storageKey()).slice(0, 32);
  const encryption = { encryptionKey, encryptionType: 'AES-256' as const };
  // Which key each file is encrypted under: opened with another one, a file reads as rubbish.
  const marks = createMMKV({ id: 'xelto-store-marks' });
  const mark = sha256Hex(encryptionKey).slice(0, 16);
  const found = existsMMKV(id) ? marks.getString(id) : mark;
  if (found === undefined) {
    // Written before encryption was in use.
    createMMKV({ id }).encrypt(encryptionKey, 'AES-256');
  } else if (found !== mark) {
    // Its key is lost for good, as after moving to another phone.
    deleteMMKV(id);
  }
  marks.set(id, mark);
  const store = createMMKV({ id, ...encryption });
  return {
    get: (key) => store.getString(key),
    set: (key, text) => store.set(key, text),
    delete: (key) => void store.remove(key),
    clear: () => store.clearAll(),
  };
}

const rows: AsyncStore = {
  get: (key) => AsyncStorage.getItem(key),
  set: (key, text) => AsyncStorage.setItem(key, text),
  remove: (key) => AsyncStorage.removeItem(key),
};

export const asyncStore: AsyncStore = keepLongTextsInFiles(rows, files);
