import { startTransition, useEffect, useState } from 'react';

/** As many as fill a screen. */
const STEP = 8;

/** The beginning of a long list, which grows while it is already in use. */
export function useBitByBit<Item>(items: readonly Item[]): readonly Item[] {
  const [count, setCount] = useState(STEP);
  const missing = count < items.length;
  useEffect(() => {
    if (missing) startTransition(() => setCount(count + STEP));
  }, [missing, count]);
  return missing ? items.slice(0, count) : items;
}
