import AsyncStorage from '@react-native-async-storage/async-storage';
import { createMMKV, deleteMMKV, existsMMKV } from 'react-native-mmkv';
import { files } from './files';
import { keepLongTextsInFiles } from './longTexts';
import { openStoreMarks, storageKeyText } from './storeMarks';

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
  /** A full phone has the code ENOSPC. */
  set(key: string, text: string): Promise<void>;
  remove(key: string): Promise<void>;
}

/** To be awaited once before the first synchronous store is opened. */
export const prepareStores = async (): Promise<void> => undefined;

/** Waits until the synchronous stores have on disk what they were given: browsers write it behind. */
export const storesWritten = async (): Promise<void> => undefined;

export function openSyncStore(id: string): SyncStore {
  const encryptionKey = storageKeyText();
  const marks = openStoreMarks();
  if (existsMMKV(id)) {
    // Written before encryption was in use.
    if (!marks.isMarked(id)) createMMKV({ id }).encrypt(encryptionKey, 'AES-256');
    else if (marks.isOfLostKey(id)) deleteMMKV(id);
  }
  marks.set(id);
  const store = createMMKV({ id, encryptionKey, encryptionType: 'AES-256' });
  return {
    get: (key) => store.getString(key),
    set: (key, text) => store.set(key, text),
    delete: (key) => void store.remove(key),
    clear: () => store.clearAll(),
  };
}

/** As Android's database says it, and iPhones, whose other words are in the user's language. */
const IS_FULL = /disk is full|no space left|NSCocoaErrorDomain Code=640/i;

const rows: AsyncStore = {
  get: (key) =>
    AsyncStorage.getItem(key).catch((error) => {
      // Earlier versions wrote longer rows than Android reads. A phone short of memory reads them later.
      if (/CursorWindow/.test(error) && !/allocat/.test(error)) return null;
      throw error;
    }),
  set: (key, text) =>
    AsyncStorage.setItem(key, text).catch((error) => {
      if (!IS_FULL.test(String(error))) throw error;
      throw Object.assign(new Error('This phone is full'), { code: 'ENOSPC' });
    }),
  remove: (key) => AsyncStorage.removeItem(key),
};

export const asyncStore: AsyncStore = keepLongTextsInFiles(rows, files);
