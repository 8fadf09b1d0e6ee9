import type { Presence } from './presence.ts';

type Run = (...args: unknown[]) => void;

/** The timers of one script. What is due while they stand still comes as soon as they go on. */
export function createTimers({ timersRun, whenTimersRun }: Presence) {
  const cleared = new WeakSet<object>();
  let ended = false;

  const clear = (timer: ReturnType<typeof setTimeout> | undefined) => {
    if (!timer) return;
    cleared.add(timer);
    clearTimeout(timer);
  };
  return {
    globals: {
      setTimeout(run: Run, ms?: number, ...args: unknown[]) {
        const due = () => ended || cleared.has(timer) || run(...args);
        const timer = setTimeout(() => whenTimersRun(due), ms);
        return timer;
      },
      setInterval: (run: Run, ms?: number) => setInterval(() => ended || !timersRun() || run(), ms),
      clearTimeout: clear,
      clearInterval: clear,
    },
    /** The script was killed. */
    end() {
      ended = true;
    },
  };
}
