/** A read that its caller gave up; screens tell it from a failure and say nothing. */
export function abortedRead(): Error & { code: string } {
  const error = Object.assign(new Error('Read cancelled'), { code: 'ERR_CANCELED' });
  error.name = 'AbortError';
  return error;
}

export function isCancelledRead(failure: unknown): boolean {
  const { name, code } = (failure ?? {}) as { name?: unknown; code?: unknown };
  return name === 'AbortError' || code === 'ERR_CANCELED';
}

export interface SharedRead<T> {
  /** The common answer; a reader whose own signal aborts leaves the others waiting. */
  join(signal?: AbortSignal): Promise<T>;
}

/**
 * Runs one fetch for any number of readers. When the last of them has left, `onAbandoned` is
 * told and the fetch is aborted.
 */
export function shareRead<T>(
  fetch: (signal: AbortSignal) => Promise<T>,
  onAbandoned: () => void,
): SharedRead<T> {
  const controller = new AbortController();
  const outcome = Promise.resolve().then(() => {
    if (controller.signal.aborted) throw abortedRead();
    return fetch(controller.signal);
  });
  let readers = 0;
  return {
    join: (signal) =>
      new Promise((resolve, reject) => {
        let waiting = true;
        const leave = () => {
          const first = waiting;
          if (waiting) readers -= 1;
          waiting = false;
          signal?.removeEventListener('abort', abort);
          return first;
        };
        const abort = () => {
          if (!leave()) return;
          reject(abortedRead());
          if (readers > 0) return;
          onAbandoned();
          controller.abort();
        };
        readers += 1;
        outcome.then(
          (value) => leave() && resolve(value),
          (error) => leave() && reject(error),
        );
        signal?.addEventListener('abort', abort);
        if (signal?.aborted) abort();
      }),
  };
}
