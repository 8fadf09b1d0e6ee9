import type { PageFinger, TouchWatch } from './touchLock';

const fingersOf = ({ touches }: TouchEvent): PageFinger[] =>
  Array.from(touches, ({ clientX, clientY, target }) => ({ x: clientX, y: clientY, target }));

/** Follows the fingers on an element, and keeps the page from scrolling under them when asked to. */
export function watchPageTouches(element: unknown, watch: TouchWatch): () => void {
  if (!(element instanceof Element)) return () => undefined;
  const listeners = {
    touchstart: (event: TouchEvent) => watch.onStart(fingersOf(event)),
    touchmove(event: TouchEvent) {
      if (watch.onMove(fingersOf(event)) && event.cancelable) event.preventDefault();
    },
    touchend: watch.onEnd,
    touchcancel: watch.onEnd,
  };
  const each = Object.entries(listeners) as [string, EventListener][];
  for (const [name, listener] of each) {
    // Browsers take it for granted that moves are only watched, unless told otherwise.
    element.addEventListener(name, listener, { passive: name !== 'touchmove' });
  }
  return () => {
    for (const [name, listener] of each) element.removeEventListener(name, listener);
  };
}
