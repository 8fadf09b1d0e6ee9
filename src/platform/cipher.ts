import { gcm } from '@noble/ciphers/aes.js';
import { getRandomBytes } from 'expo-crypto';
import { packSealed, unpackSealed } from './sealedText';
import { storageKey } from './storageKey';

/** Encrypts short texts under a key that the phone's secure key storage keeps. */
export interface TextCipher {
  encrypt(text: string): Promise<string>;
  /** The plain text, or null when this key cannot read it. */
  decrypt(text: string): Promise<string | null>;
}

export async function openTextCipher(): Promise<TextCipher> {
  const bytes = storageKey();
  return {
    async encrypt(text) {
      const nonce = getRandomBytes(12);
      return packSealed(nonce, gcm(bytes, nonce).encrypt(new TextEncoder().encode(text)));
    },
    async decrypt(text) {
      try {
        const { nonce, sealed } = unpackSealed(text);
        return new TextDecoder().decode(gcm(bytes, nonce).decrypt(sealed));
      } catch {
        return null;
      }
    },
  };
}
