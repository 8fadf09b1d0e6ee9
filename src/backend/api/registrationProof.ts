import { DebugLogger } from '#/backend/services/logger';
import { addToStorage, getFromStorage } from '#/backend/storage/durableStore';

/**
 * The server's word that a number was confirmed by a one-time code: the registration that follows
 * hands it back. It is held in memory as well, since the code is spent even when storing fails.
 */
const held = new Map<string, string>();

export const PROOF_LIFETIME_MS = 24 * 60 * 60_000;

const keyOf = (mobile: string): string => `xelto.registration-proof.${mobile}`;
const TIMES_KEY = 'xelto.registration-proof-times';

async function quietly<T>(work: Promise<T>): Promise<T | undefined> {
  try {
    return await work;
  } catch (error) {
    DebugLogger.exception('RegistrationProof', error);
    return undefined;
  }
}

/** When the proof of each number was kept; those of earlier runs are found again through it. */
let times: Promise<Map<string, number>> | undefined;

function readTimes(): Promise<Map<string, number>> {
  times ??= quietly(getFromStorage<Record<string, number>>({ key: TIMES_KEY })).then(
    (stored) => new Map(Object.entries(stored ?? {})),
  );
  return times;
}

async function storeTimes(): Promise<void> {
  await quietly(addToStorage({ key: TIMES_KEY, value: Object.fromEntries(await readTimes()) }));
}

async function forget(mobiles: readonly string[]): Promise<void> {
  if (mobiles.length === 0) return;
  const keptAt = await readTimes();
  for (const mobile of mobiles) {
    held.delete(mobile);
    keptAt.delete(mobile);
    await quietly(addToStorage({ key: keyOf(mobile), value: null }));
  }
  await storeTimes();
}

/** The number may be written in several ways; the proof is found under each. */
export async function keepProof(mobiles: readonly string[], proof: string): Promise<void> {
  const keptAt = await readTimes();
  for (const mobile of new Set(mobiles)) {
    held.set(mobile, proof);
    keptAt.set(mobile, Date.now());
    await quietly(addToStorage({ key: keyOf(mobile), value: proof }));
  }
  await storeTimes();
}

/** Deletes the proofs that are at least so old: without an age, all of them. */
export async function forgetProofs(age = 0): Promise<void> {
  // A clock that was set back must not keep a proof for ever.
  const isOld = (time: number) => Math.abs(Date.now() - time) >= age;
  await forget(
    [...(await readTimes())].filter(([, time]) => isOld(time)).map(([mobile]) => mobile),
  );
}

export async function findProof(mobile: string): Promise<string | undefined> {
  await forgetProofs(PROOF_LIFETIME_MS);
  const proof = held.get(mobile);
  // Earlier versions noted no time: theirs is older than any that counts.
  if (proof || !(await readTimes()).has(mobile)) return proof;
  return (await quietly(getFromStorage<string>({ key: keyOf(mobile) }))) ?? undefined;
}

export async function spendProof(mobile: string, proof: string): Promise<void> {
  const others = [...held].filter(([, text]) => text === proof).map(([number]) => number);
  await forget([...new Set([mobile, ...others])]);
}
