import { useEffect, useEffectEvent, useState } from 'react';
import { after } from '#/platform/after';
import { subscribeAppActive } from '#/platform/appState';

const FROM = 3;

/** Counts down to the start. Leaving the app or the screen calls it off. */
export function useCountdown(onEnd: () => void, focused = true) {
  const [left, setLeft] = useState<number | null>(null);
  const end = useEffectEvent(onEnd);
  const running = left !== null;
  if (running && !focused) setLeft(null);
  useEffect(() => {
    if (left === null) return undefined;
    const next = () => {
      setLeft(left > 1 ? left - 1 : null);
      if (left <= 1) end();
    };
    return left > 0 ? after(1000, next) : next();
  }, [left]);
  useEffect(
    () => (running ? subscribeAppActive((active) => active || setLeft(null)) : undefined),
    [running],
  );
  return {
    /** Null while none runs. */
    left,
    /** Without counting it ends at once. */
    start: (counts: boolean) => setLeft(counts ? FROM : 0),
    cancel: () => setLeft(null),
  };
}
