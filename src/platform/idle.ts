import { after } from './after';

/** Nothing waits longer than this for a phone to come to rest, in milliseconds. */
const LONGEST_WAIT = 500;

/** Runs something once animations and touches leave time for it; the answer calls it off. */
export function whenIdle(run: () => void): () => void {
  // Some browsers can't tell.
  if (typeof requestIdleCallback !== 'function') return after(1, run);
  const waiting = requestIdleCallback(run, { timeout: LONGEST_WAIT });
  return () => cancelIdleCallback(waiting);
}
