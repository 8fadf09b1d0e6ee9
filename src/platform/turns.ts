/** Longer work at a stretch would be seen as a stutter. */
const LONGEST_TURN_MS = 12;

/**
 * For long work done piece by piece: awaited after each piece, it lets the screen draw and answer
 * touches whenever the work has held the script for too long.
 */
export function takeTurns(): () => Promise<void> {
  let since = performance.now();
  return async () => {
    if (performance.now() - since < LONGEST_TURN_MS) return;
    await new Promise((resolve) => setTimeout(resolve));
    since = performance.now();
  };
}
