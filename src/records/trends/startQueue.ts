import { abortedRead } from '#/backend/http/readCache';
import { type After, after } from '#/platform/after';
import { monotonicNow } from '#/platform/device';

interface Waiting {
  start: () => void;
  drop: () => void;
}

const MOST_AT_ONCE = 2;
/** Between two starts, in milliseconds: the server refuses whoever asks more often. */
const SPACING_MS = 1050;

/** Lets reads begin one by one, by a clock that nobody can set. */
export function createStartQueue(now: () => number = monotonicNow, later: After = after) {
  const waiting = new Set<Waiting>();
  let running = 0;
  let nextStart = 0;
  let timer: (() => void) | undefined;

  function pump(): void {
    const [first] = waiting;
    if (!first || timer || running >= MOST_AT_ONCE) return;
    const wait = nextStart - now();
    if (wait > 0) {
      timer = later(wait, () => {
        timer = undefined;
        pump();
      });
      return;
    }
    waiting.delete(first);
    running += 1;
    nextStart = now() + SPACING_MS;
    first.start();
    pump();
  }

  return {
    /** A read that is called off before its turn is never begun. */
    schedule: <Found>(signal: AbortSignal, run: () => Promise<Found>): Promise<Found> =>
      new Promise((resolve, reject) => {
        const leave = () => {
          waiting.delete(entry);
          signal.removeEventListener('abort', entry.drop);
        };
        const entry: Waiting = {
          start() {
            leave();
            run()
              .then(resolve, reject)
              .finally(() => {
                running -= 1;
                pump();
              });
          },
          drop() {
            leave();
            reject(abortedRead());
          },
        };
        if (signal.aborted) {
          entry.drop();
          return;
        }
        signal.addEventListener('abort', entry.drop);
        waiting.add(entry);
        pump();
      }),

    /** Nothing begins for so long. */
    holdBack(ms: number): void {
      nextStart = Math.max(nextStart, now() + ms);
    },

    /** Calls off all that hasn't begun. */
    empty(): void {
      for (const each of [...waiting]) each.drop();
    },
  };
}
