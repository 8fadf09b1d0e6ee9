import { type ReactNode, useSyncExternalStore } from 'react';
import { watchAccessibility } from './accessibility';
import type { BlurProps } from './Blur';

export function BlurScope({ behind, children }: { behind: ReactNode; children?: ReactNode }) {
  return (
    <>
      {behind}
      {children}
    </>
  );
}

const canBlur =
  globalThis.CSS?.supports('backdrop-filter', 'blur(1px)') ||
  globalThis.CSS?.supports('-webkit-backdrop-filter', 'blur(1px)') ||
  false;

let reduced = false;
const listeners = new Set<() => void>();
let stopWatching: (() => void) | undefined;

/** Surfaces come by the dozen: they share one question to the browser. */
function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  stopWatching ??= watchAccessibility('reduceTransparency', (on) => {
    reduced = on;
    for (const each of [...listeners]) each();
  });
  return () => {
    listeners.delete(listener);
    if (listeners.size > 0) return;
    stopWatching?.();
    stopWatching = undefined;
  };
}
const isReduced = () => reduced;

export function Blur({ amount, fallbackColor, overlayColor, saturation }: BlurProps) {
  const solid = useSyncExternalStore(subscribe, isReduced, isReduced) || !canBlur;
  const filter = `blur(${amount}px)${saturation ? ` saturate(${saturation})` : ''}`;
  const look = solid
    ? { backgroundColor: fallbackColor }
    : { backdropFilter: filter, WebkitBackdropFilter: filter, backgroundColor: overlayColor };
  return <div style={{ position: 'absolute', inset: 0, borderRadius: 'inherit', ...look }} />;
}
