import type { ComponentRef } from 'react';
import type { View } from 'react-native';
import { createHeld } from '#/backend/store/held';

type Way = ComponentRef<typeof View>;

/** What leads out of the screens and sheets that are drawn. */
export const waysOut = createHeld<readonly Way[]>([]);

/** The `ref` of a way back or a cross, or of the bar that it stands in: messages keep clear of it. */
export function wayOut(way: Way | null) {
  if (!way) {
    // Browsers don't call what a `ref` returns, but come with null just before its view is gone.
    queueMicrotask(() => waysOut.set(waysOut.get().filter(({ isConnected }) => isConnected)));
    return undefined;
  }
  waysOut.set([...waysOut.get(), way]);
  return () => waysOut.set(waysOut.get().filter((each) => each !== way));
}

/** Where something of this height finds room, from `top` down, beside what is taken. */
export function firstRoom(
  top: number,
  height: number,
  gap: number,
  taken: readonly { top: number; bottom: number }[],
): number {
  let free = top;
  for (const span of [...taken].sort((a, b) => a.top - b.top)) {
    if (span.bottom > free && span.top < free + height) free = span.bottom + gap;
  }
  return free;
}
