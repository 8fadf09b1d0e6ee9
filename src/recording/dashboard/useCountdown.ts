import { useEffect, useEffectEvent, useState } from 'react';
import { after } from '#/platform/after';
import { subscribeAppActive } from '#/platform/appState';

const FROM = 3;

/** Counts down to the start. Leaving the app calls it off. */
export function useCountdown(onEnd: () => void) {
  const [left, setLeft] = useState<number | null>(null);
  const end = useEffectEvent(onEnd);
  const running = left !== null;
  useEffect(() => {
    if (left === null) return undefined;
    return after(1000, () => {
      setLeft(left > 1 ? left - 1 : null);
      if (left === 1) end();
    });
  }, [left]);
  useEffect(
    () => (running ? subscribeAppActive((active) => active || setLeft(null)) : undefined),
    [running],
  );
  return { left, start: () => setLeft(FROM), cancel: () => setLeft(null) };
}
