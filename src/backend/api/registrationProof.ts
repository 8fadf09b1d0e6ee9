import { DebugLogger } from '#/backend/services/logger';
import { addToStorage, getFromStorage } from '#/backend/storage/durableStore';

/**
 * The server's word that a number was confirmed by a one-time code: the registration that follows
 * hands it back. It is held in memory as well, since the code is spent even when storing fails.
 */
const held = new Map<string, string>();

const keyOf = (mobile: string): string => `xelto.registration-proof.${mobile}`;

async function quietly<T>(work: Promise<T>): Promise<T | undefined> {
  try {
    return await work;
  } catch (error) {
    DebugLogger.exception('RegistrationProof', error);
    return undefined;
  }
}

/** The number may be written in several ways; the proof is found under each. */
export async function keepProof(mobiles: readonly string[], proof: string): Promise<void> {
  for (const mobile of new Set(mobiles)) {
    held.set(mobile, proof);
    await quietly(addToStorage({ key: keyOf(mobile), value: proof }));
  }
}

export async function findProof(mobile: string): Promise<string | undefined> {
  const stored = () => quietly(getFromStorage<string>({ key: keyOf(mobile) }));
  return held.get(mobile) ?? (await stored()) ?? undefined;
}

export async function spendProof(mobile: string, proof: string): Promise<void> {
  const others = [...held].filter(([, text]) => text === proof).map(([number]) => number);
  for (const number of new Set([mobile, ...others])) {
    held.delete(number);
    await quietly(addToStorage({ key: keyOf(number), value: null }));
  }
}
