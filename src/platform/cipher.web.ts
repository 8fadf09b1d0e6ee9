/*
 * Seals texts with AES-GCM under the key from the browser vault, and packs the nonce along with
 * each, so that `decrypt` needs only the text.
 */
import { vaultKey } from './browserVault';
import type { TextCipher } from './cipher';
import { packSealed, unpackSealed } from './sealedText';

export async function openTextCipher(): Promise<TextCipher> {
  const key = await vaultKey();
  // Without a browser key nothing outlives the page, so there is nothing to protect.
  if (!key) return { encrypt: async (text) => text, decrypt: async (text) => text };
  const { subtle } = crypto;
  return {
    async encrypt(text) {
      // Reusing a nonce under one key breaks GCM, so each text gets a new random one.
      const iv = crypto.getRandomValues(new Uint8Array(12));
      const data = new TextEncoder().encode(text);
      return packSealed(
        iv,
        new Uint8Array(await subtle.encrypt({ name: 'AES-GCM', iv }, key, data)),
      );
    },
    async decrypt(text) {
      try {
        const { nonce, sealed } = unpackSealed(text);
        const plain = await subtle.decrypt({ name: 'AES-GCM', iv: nonce }, key, sealed);
        return new TextDecoder().decode(plain);
      } catch {
        // Altered text, or text sealed under another key, fails GCM's tag check.
        return null;
      }
    },
  };
}
