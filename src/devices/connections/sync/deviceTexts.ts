import { sealedTexts } from '#/backend/storage/sealedTexts';
import { asyncStore } from '#/platform/kv';
import { takeTurns } from '#/platform/turns';

/** Encrypted at a stretch, the files of a season would hold up the screen. */
const PIECE = 16_384;

/** What the phone remembers of devices. It tells where people have been, so it lies encrypted. */
export const deviceTexts = {
  /** Null where nothing is, or nothing that can still be read. */
  async get(key: string): Promise<string | null> {
    const stored = await asyncStore.get(key);
    if (stored === null) return null;
    const nextTurn = takeTurns();
    let text = '';
    for (const piece of stored.split('\n')) {
      const plain = await sealedTexts.unseal(piece);
      if (plain === null) return null;
      text += plain;
      await nextTurn();
    }
    return text;
  },
  async set(key: string, text: string): Promise<void> {
    const nextTurn = takeTurns();
    const pieces: string[] = [];
    for (let at = 0; at < text.length; at += PIECE) {
      pieces.push(await sealedTexts.seal(text.slice(at, at + PIECE)));
      await nextTurn();
    }
    await asyncStore.set(key, pieces.join('\n'));
  },
  remove: (key: string): Promise<void> => asyncStore.remove(key),
};
