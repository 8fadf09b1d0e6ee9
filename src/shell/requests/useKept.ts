import { useEffect, useEffectEvent, useState } from 'react';
import { createQueue } from '#/backend/storage/queue';
import { createHeld, useHeld } from '#/backend/store/held';

interface Kept<Value> {
  /** What the phone keeps it under; without one nothing is read or chosen. */
  key: string | undefined;
  /** Fails where the phone has something that can't be read. */
  read: () => Promise<Value>;
  /** Counts until the phone has said what it keeps, and where that can't be read. */
  usual: Value;
}

/** Choices are written in their order, so that the latest one stays. */
const inTurn = createQueue();

/**
 * What the user has chosen and this phone keeps. `choose` takes what changes the value, which counts at
 * once, and what writes it. Where a choice is to count only when the phone has it, write it first and then
 * choose it without `write`.
 */
export function useKept<Value>({ key, read, usual }: Kept<Value>) {
  const begin = () => ({
    key,
    held: createHeld({ value: usual, ready: false, failed: false }),
  });
  const [current, setCurrent] = useState(begin);
  // What comes late for the key before is held where nobody looks any more.
  if (current.key !== key) setCurrent(begin);
  const { held } = current;
  const { value, ready, failed } = useHeld(held);

  const readNow = useEffectEvent(read);
  useEffect(() => {
    if (key === undefined) return;
    // What was chosen meanwhile is newer.
    const show = (known: { value: Value; failed: boolean }) => {
      if (!held.get().ready) held.set({ ...known, ready: true });
    };
    readNow().then(
      (stored) => show({ value: stored, failed: false }),
      () => show({ value: held.get().value, failed: true }),
    );
  }, [key, held]);

  const choose = (
    change: (before: Value) => Value,
    write?: (chosen: Value) => Promise<unknown>,
  ): void => {
    if (key === undefined) return;
    const chosen = { value: change(held.get().value), ready: true, failed: false };
    held.set(chosen);
    if (!write) return;
    inTurn(() => write(chosen.value)).catch(() => {
      // Otherwise the next choice tells.
      if (held.get() === chosen) held.set({ ...chosen, failed: true });
    });
  };
  return [value, choose, { ready, failed }] as const;
}
