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
function subscribe(listener: () => void): () => void {
  return watchAccessibility('reduceTransparency', (on) => {
    if (on === reduced) return;
    reduced = on;
    listener();
  });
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
