import { useLayoutEffect, useRef, useState } from 'react';

/**
 * Takes a press by the item's place. It never changes, so that what shows the same as before
 * needn't be drawn again, and still hands the caller the item of the latest drawing.
 */
export function useItemPress<Item>(
  items: readonly Item[],
  onPress: ((item: Item) => void) | undefined,
): (at: number) => void {
  const latest = useRef({ items, onPress });
  useLayoutEffect(() => {
    latest.current = { items, onPress };
  });
  const [press] = useState(() => (at: number) => {
    const item = latest.current.items[at];
    if (item !== undefined) latest.current.onPress?.(item);
  });
  return press;
}
