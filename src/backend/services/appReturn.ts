import { useSyncExternalStore } from 'react';
import { subscribeReconnection } from '#/backend/http/connectivity';
import { phoneDay } from '#/locale/serverDay';
import { subscribeAppFront } from '#/platform/appState';

/** Calls back when the app is in front again or the network is back: what it shows may be old. */
export function subscribeAppReturn(listener: () => void): () => void {
  const stops = [subscribeAppFront(listener), subscribeReconnection(listener)];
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

/** The phone's day as "YYYY-MM-DD"; draws the caller again when the next one begins. */
export const useToday = (): string => useSyncExternalStore(subscribeNewDay, today, today);
