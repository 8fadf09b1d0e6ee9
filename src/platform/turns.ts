import { platformName } from './device';

/** Longer work at a stretch would be seen as a stutter. */
const LONGEST_TURN_MS = 12;

/**
 * Settles once whatever else waits is done. The timers of an Android app that is away stand still: an
 * upload would wait there until the user is back.
 */
const othersDone = (): Promise<void> =>
  new Promise((resolve) => {
    if (platformName === 'android') requestIdleCallback(() => resolve());
    else setTimeout(resolve);
  });

/**
 * For long work done piece by piece: awaited after each piece, it lets the screen draw and answer
 * touches whenever the work has held the script for too long.
 */
export function takeTurns(): () => Promise<void> {
  let since = performance.now();
  return async () => {
    if (performance.now() - since < LONGEST_TURN_MS) return;
    await othersDone();
    since = performance.now();
  };
}
