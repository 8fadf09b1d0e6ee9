import { useEffect, useLayoutEffect, useRef, useState } from 'react';

export interface FrameSelection<Value> {
  select: (value: Value, immediate?: boolean) => void;
  /** Hands over what waits for the next frame. */
  flush: () => void;
  /** Drops it. */
  cancel: () => void;
}

/**
 * Hands over at most one value a frame, the newest: fingers report more places than a screen shows.
 * What waits is dropped when the key changes, since it was chosen from other data.
 */
export function useFrameSelection<Value>(
  onSelect: (value: Value) => void,
  resetKey: unknown,
): FrameSelection<Value> {
  const latest = useRef(onSelect);
  useLayoutEffect(() => {
    latest.current = onSelect;
  });
  const [selection] = useState(() => {
    let pending: { value: Value } | undefined;
    let frame: number | undefined;
    const cancel = () => {
      if (frame !== undefined) cancelAnimationFrame(frame);
      frame = undefined;
      pending = undefined;
    };
    const flush = () => {
      const chosen = pending;
      cancel();
      if (chosen) latest.current(chosen.value);
    };
    const select = (value: Value, immediate = false) => {
      pending = { value };
      if (immediate) flush();
      else if (frame === undefined) frame = requestAnimationFrame(flush);
    };
    return { select, flush, cancel };
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new key ends the wait
  useEffect(() => selection.cancel, [selection, resetKey]);
  return selection;
}
