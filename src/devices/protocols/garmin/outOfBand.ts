import { after } from '#/platform/after';

/**
 * Some watches give the key for pairing over their other Bluetooth link. Here it waits for the
 * connection that pairs, for a minute at most.
 */

interface Offer {
  key: Uint8Array;
  expires: number;
  callOff(): void;
}

const LIFETIME_MS = 60_000;

const offers = new Map<string, Offer>();
const listeners = new Map<string, () => void>();

const identity = (owner: string, address: string) => `${owner}:${address.toUpperCase()}`;

function withdraw(id: string): Offer | undefined {
  const offer = offers.get(id);
  offers.delete(id);
  offer?.callOff();
  return offer;
}

export function offerGarminOob(owner: string, address: string, key: Uint8Array): void {
  if (key.length !== 16) throw new Error('GARMIN_AUTH_LENGTH');
  const id = identity(owner, address);
  withdraw(id)?.key.fill(0);
  offers.set(id, {
    key: key.slice(),
    expires: Date.now() + LIFETIME_MS,
    callOff: after(LIFETIME_MS, () => void withdraw(id)?.key.fill(0)),
  });
  listeners.get(id)?.();
}

/** Calls whenever a key for that watch is offered; the answer ends it. */
export function onGarminOob(owner: string, address: string, listener: () => void): () => void {
  const id = identity(owner, address);
  listeners.set(id, listener);
  return () => {
    if (listeners.get(id) === listener) listeners.delete(id);
  };
}

/** The waiting key, which is the caller's from then on. */
export function takeGarminOob(owner: string, address: string): Uint8Array | undefined {
  const offer = withdraw(identity(owner, address));
  // Timers stand still while the app sleeps.
  if (!offer || offer.expires >= Date.now()) return offer?.key;
  offer.key.fill(0);
  return undefined;
}
