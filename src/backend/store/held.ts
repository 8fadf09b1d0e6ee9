/*
 * Keeps one value outside React and tells its subscribers when it is replaced.
 */
import { useSyncExternalStore } from 'react';

/** A value that lives beside the screens. */
export function createHeld<Value>(start: Value) {
  let value = start;
  const listeners = new Set<() => void>();
  return {
    get: (): Value => value,
    set(next: Value): void {
      // Setting the identical value tells nobody, so a changed object has to be passed as a new
      // one.
      if (next === value) return;
      value = next;
      for (const listener of listeners) listener();
    },
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}

export type Held<Value> = ReturnType<typeof createHeld<Value>>;

export const useHeld = <Value>({ subscribe, get }: Held<Value>): Value =>
  useSyncExternalStore(subscribe, get, get);
