import { fromBase64, toBase64 } from './base64';
import { vaultKey } from './browserVault';
import type { TextCipher } from './cipher';

export const CIPHER_PREFIX = 'xenc1:';

export const isEncryptedText = (text: string): boolean => text.startsWith(CIPHER_PREFIX);

export async function openTextCipher(): Promise<TextCipher> {
  const key = await vaultKey();
  // Without a browser key nothing outlives the page, so there is nothing to protect.
  if (!key) return { encrypt: async (text) => text, decrypt: async (text) => text };
  return {
    async encrypt(text) {
      const iv = crypto.getRandomValues(new Uint8Array(12));
      const data = new TextEncoder().encode(text);
      const sealed = new Uint8Array(
        await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, data),
      );
      return `${CIPHER_PREFIX}${toBase64(iv)}:${toBase64(sealed)}`;
    },
    async decrypt(text) {
      try {
        const [iv = '', sealed = ''] = text.slice(CIPHER_PREFIX.length).split(':');
        const plain = await crypto.subtle.decrypt(
          { name: 'AES-GCM', iv: fromBase64(iv) },
          key,
          fromBase64(sealed),
        );
        return new TextDecoder().decode(plain);
      } catch {
        return null;
      }
    },
  };
}
