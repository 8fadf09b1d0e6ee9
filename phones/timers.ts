type Run = (...args: unknown[]) => void;
type Timer = ReturnType<typeof setTimeout>;

/**
 * The timers of one script. Android stops them while the app is away, unless a task of the app runs, and
 * what was due meanwhile comes at its return.
 */
export function createTimers() {
  const holds = { away: false, busy: false };
  const cleared = new WeakSet<Timer>();
  let late: (() => void)[] = [];
  let ended = false;
  const still = () => holds.away && !holds.busy;

  const clear = (timer: Timer | undefined) => {
    if (!timer) return;
    cleared.add(timer);
    clearTimeout(timer);
  };
  return {
    globals: {
      setTimeout(run: Run, ms?: number, ...args: unknown[]): Timer {
        const due = () => {
          if (ended || cleared.has(timer)) return;
          if (still()) late.push(due);
          else run(...args);
        };
        const timer = setTimeout(due, ms);
        return timer;
      },
      setInterval: (run: Run, ms?: number) => setInterval(() => ended || still() || run(), ms),
      clearTimeout: clear,
      clearInterval: clear,
    },
    hold(change: Partial<typeof holds>) {
      Object.assign(holds, change);
      const due = late;
      late = [];
      for (const run of due) run();
    },
    /** The script was killed. */
    end() {
      ended = true;
    },
  };
}
