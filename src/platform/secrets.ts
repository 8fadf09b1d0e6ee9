import { getRandomBytes } from 'expo-crypto';
import * as SecureStore from 'expo-secure-store';

/** Small secrets in the phone's key storage. Names are made of letters, digits, ".", "-" and "_". */
export interface Secrets {
  /** Whether this phone has a key storage. */
  available(): Promise<boolean>;
  get(name: string): Promise<string | null>;
  set(name: string, text: string): Promise<void>;
  remove(name: string): Promise<void>;
}

// Readable from the first unlock on, for what runs behind a locked screen; never on another phone.
const OPTIONS = { keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY };

export const secrets: Secrets = {
  available: () => SecureStore.isAvailableAsync(),
  get: (name) => SecureStore.getItemAsync(name, OPTIONS),
  set: (name, text) => SecureStore.setItemAsync(name, text, OPTIONS),
  remove: (name) => SecureStore.deleteItemAsync(name, OPTIONS),
};

/** Random bytes that nobody can foretell. */
export const randomBytes = (count: number): Uint8Array => getRandomBytes(count);
