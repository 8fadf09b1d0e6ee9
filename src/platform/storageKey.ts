import { getRandomBytes } from 'expo-crypto';
import * as SecureStore from 'expo-secure-store';
import { fromBase64, toBase64 } from './base64';

const KEY_NAME = 'xelto.storage.key';
// Readable from the first unlock on: a push may start the app behind a locked screen.
const KEY_OPTIONS = { keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY };

let key: Uint8Array | undefined;
let isNew = false;

/**
 * The app's storage key. A key is made only when the key storage says that there is none:
 * an unreadable storage throws, since a new key would make every stored value unreadable.
 */
export function storageKey(): Uint8Array {
  if (key) return key;
  const kept = SecureStore.getItem(KEY_NAME, KEY_OPTIONS);
  if (kept) {
    key = fromBase64(kept);
    return key;
  }
  const fresh = getRandomBytes(32);
  SecureStore.setItem(KEY_NAME, toBase64(fresh), KEY_OPTIONS);
  // What the former key has encrypted is removed from now on.
  if (SecureStore.getItem(KEY_NAME, KEY_OPTIONS) !== toBase64(fresh)) {
    throw new Error('The key storage of this phone keeps no key');
  }
  key = fresh;
  isNew = true;
  return fresh;
}

/** Whether the phone had no key before this start: whatever was encrypted until then can't be read any more. */
export const isStorageKeyNew = (): boolean => isNew;
