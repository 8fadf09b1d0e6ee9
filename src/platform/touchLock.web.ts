import { clamp } from './clamp';
import type { PageFinger, TouchWatch, WheelZoom } from './touchLock';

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

/** One notch of a mouse wheel; fingers on a touchpad turn it in smaller steps. */
const LARGEST_TURN = 30;

/** Browsers report fingers that draw apart on a touchpad as a wheel turned with the control key held. */
export function watchWheelZoom(element: unknown, onZoom: (zoom: WheelZoom) => void): () => void {
  if (!(element instanceof Element)) return () => undefined;
  const turn = (event: Event) => {
    const { ctrlKey, deltaY, clientX, clientY } = event as WheelEvent;
    if (!ctrlKey) return;
    event.preventDefault();
    const turned = clamp(deltaY, -LARGEST_TURN, LARGEST_TURN);
    onZoom({ clientX, clientY, currentTarget: element, scale: Math.exp(-turned / 100) });
  };
  element.addEventListener('wheel', turn, { passive: false });
  return () => element.removeEventListener('wheel', turn);
}
