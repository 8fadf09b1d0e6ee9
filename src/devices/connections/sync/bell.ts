import { after } from '#/platform/after';

export interface Bell {
  ring(): void;
  /** Until it rings, or for so many milliseconds. */
  wait(ms?: number): Promise<void>;
}

/** Wakes those who wait for something. */
export function createBell(): Bell {
  const waiting = new Set<() => void>();
  return {
    ring() {
      for (const wake of [...waiting]) wake();
    },
    wait: (ms) =>
      new Promise((resolve) => {
        const stopTimer = ms === undefined ? undefined : after(ms, () => wake());
        const wake = () => {
          stopTimer?.();
          waiting.delete(wake);
          resolve();
        };
        waiting.add(wake);
      }),
  };
}
