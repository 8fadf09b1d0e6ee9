import { gcm } from '@noble/ciphers/aes.js';
import { getRandomBytes } from 'expo-crypto';
import * as SecureStore from 'expo-secure-store';
import { fromBase64, toBase64 } from './base64';

/**
 * Encrypts short texts under a key that the phone's secure key storage keeps.
 * Encrypted texts carry a prefix, so that they are never mistaken for plain ones.
 */
export interface TextCipher {
  encrypt(text: string): Promise<string>;
  /** The plain text, or null when this key cannot read it. */
  decrypt(text: string): Promise<string | null>;
}

export const CIPHER_PREFIX = 'xenc1:';

export const isEncryptedText = (text: string): boolean => text.startsWith(CIPHER_PREFIX);

const KEY_NAME = 'xelto.storage.key';
// Readable from the first unlock on: a push may start the app behind a locked screen.
const KEY_OPTIONS = { keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY };

let key: Uint8Array | undefined;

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
  key = fresh;
  return fresh;
}

export async function openTextCipher(): Promise<TextCipher> {
  const bytes = storageKey();
  return {
    async encrypt(text) {
      const nonce = getRandomBytes(12);
      const sealed = gcm(bytes, nonce).encrypt(new TextEncoder().encode(text));
      return `${CIPHER_PREFIX}${toBase64(nonce)}:${toBase64(sealed)}`;
    },
    async decrypt(text) {
      try {
        const [nonce = '', sealed = ''] = text.slice(CIPHER_PREFIX.length).split(':');
        return new TextDecoder().decode(gcm(bytes, fromBase64(nonce)).decrypt(fromBase64(sealed)));
      } catch {
        return null;
      }
    },
  };
}
