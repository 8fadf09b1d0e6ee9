import { useCallback, useSyncExternalStore } from 'react';

/** When a wait that begins now ends, in epoch milliseconds. */
export const secondsFromNow = (seconds: number): number => Date.now() + seconds * 1000;

const secondsLeft = (until: number): number => Math.max(0, Math.ceil((until - Date.now()) / 1000));

/**
 * The seconds until then, or what the caller makes of them: it is drawn again only when that
 * changes, and no timer runs once the time is over.
 */
export function useCooldown<Shown>(until: number, show: (seconds: number) => Shown): Shown {
  const subscribe = useCallback(
    (tick: () => void) => {
      if (secondsLeft(until) === 0) return () => undefined;
      const timer = setInterval(() => {
        if (secondsLeft(until) === 0) clearInterval(timer);
        tick();
      }, 1000);
      return () => clearInterval(timer);
    },
    [until],
  );
  const read = () => show(secondsLeft(until));
  return useSyncExternalStore(subscribe, read, read);
}
