import { openTextCipher, type TextCipher } from '#/platform/cipher';
import { isEncryptedText } from '#/platform/sealedText';

export interface SealedTexts {
  /** Fails while the phone's key storage is locked. */
  ready(): Promise<unknown>;
  seal(text: string): Promise<string>;
  /**
   * The plain text; null when it was encrypted under a key that is lost. Texts from before
   * encryption was in use come back as they are.
   */
  unseal(text: string): Promise<string | null>;
}

export function createSealedTexts(openCipher: () => Promise<TextCipher>): SealedTexts {
  let opening: Promise<TextCipher> | undefined;
  const cipher = () => {
    opening ??= openCipher().catch((error) => {
      // Locked now, but perhaps not for long.
      opening = undefined;
      throw error;
    });
    return opening;
  };
  return {
    ready: cipher,
    seal: async (text) => (await cipher()).encrypt(text),
    unseal: async (text) => (isEncryptedText(text) ? (await cipher()).decrypt(text) : text),
  };
}

export const sealedTexts = createSealedTexts(openTextCipher);
