import { useSyncExternalStore } from 'react';
import { subscribeReconnection } from '#/backend/http/connectivity';
import { createHeld } from '#/backend/store/held';
import { phoneDay } from '#/locale/serverDay';
import { subscribeAppAway, subscribeAppFront } from '#/platform/appState';

const signIns = createHeld(0);

/** The same user has signed in again, in front of screens that the server had refused meanwhile. */
export const noteSignedInAgain = (): void => signIns.set(signIns.get() + 1);
export const subscribeSignedInAgain = signIns.subscribe;

/**
 * Calls back when the app is in front again, the network is back or the user has signed in again: what
 * it shows may be old.
 */
export function subscribeAppReturn(listener: () => void): () => void {
  const stops = [
    subscribeAppFront(listener),
    subscribeReconnection(listener),
    signIns.subscribe(listener),
  ];
  return () => {
    for (const stop of stops) stop();
  };
}

const SHORTEST_WAIT_MS = 1000;

/** The phone's day as "YYYY-MM-DD". */
const today = (): string => phoneDay();

/** Calls back when another day has begun, also while the app was asleep. */
function subscribeNewDay(listener: () => void): () => void {
  let shown = today();
  let timer: ReturnType<typeof setTimeout>;
  const look = () => {
    clearTimeout(timer);
    const now = new Date();
    const midnight = new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1);
    // Where the clocks change at midnight there may be none to wait for.
    timer = setTimeout(look, Math.max(midnight.getTime() - now.getTime(), SHORTEST_WAIT_MS));
    if (shown === today()) return;
    shown = today();
    listener();
  };
  look();
  const stopFront = subscribeAppFront(look);
  return () => {
    clearTimeout(timer);
    stopFront();
  };
}

/** Calls back when the app is in front again on another day than the user has last seen it on. */
export function subscribeLaterDay(listener: (seen: string, day: string) => void): () => void {
  let seen = today();
  return subscribeAppAway((away) => {
    if (away) seen = today();
    else if (seen !== today()) listener(seen, today());
  });
}

/** The phone's day as "YYYY-MM-DD"; draws the caller again when the next one begins. */
export const useToday = (): string => useSyncExternalStore(subscribeNewDay, today, today);
