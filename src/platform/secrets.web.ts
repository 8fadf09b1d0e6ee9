import { vaultDelete, vaultGet, vaultSet } from './browserVault';
import { openTextCipher } from './cipher.web';
import type { Secrets } from './secrets';

const nameOf = (name: string) => `secret:${name}`;

/** A browser has no key storage for texts: they lie sealed under a key that no script can read. */
export const secrets: Secrets = {
  available: async () => true,
  async get(name) {
    const sealed = await vaultGet(nameOf(name));
    return sealed === undefined ? null : (await openTextCipher()).decrypt(sealed);
  },
  set: async (name, text) => vaultSet(nameOf(name), await (await openTextCipher()).encrypt(text)),
  remove: (name) => vaultDelete(nameOf(name)),
};

export const randomBytes = (count: number): Uint8Array =>
  crypto.getRandomValues(new Uint8Array(count));
