/** Runs something once after a while; the answer calls it off. */
export type After = (ms: number, run: () => void) => () => void;

export const after: After = (ms, run) => {
  const timer = setTimeout(run, ms);
  return () => clearTimeout(timer);
};

/** Runs something once nothing was heard for a while: all that is heard begins the wait anew. */
export function afterSilence(ms: number, run: () => void, wait = after) {
  let stop = wait(ms, run);
  return {
    hear(): void {
      stop();
      stop = wait(ms, run);
    },
    stop: () => stop(),
  };
}

/** Waits for so long, or until the signal ends the wait. */
export const pause = (ms: number, signal: AbortSignal): Promise<void> =>
  new Promise((resolve) => {
    const end = () => {
      stop();
      signal.removeEventListener('abort', end);
      resolve();
    };
    const stop = after(ms, end);
    signal.addEventListener('abort', end);
  });
