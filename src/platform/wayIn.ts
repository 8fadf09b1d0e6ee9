import { monotonicNow } from './device';

const FOLLOWED_MS = 5000;

let latest = Number.NEGATIVE_INFINITY;

/** A link or a pressed notification leads into the app. */
export function noteWayIn(): void {
  latest = monotonicNow();
}

/** Whether the user has just come by a link or a notification, and waits for what it is about. */
export const isLedIn = (): boolean => monotonicNow() - latest < FOLLOWED_MS;
