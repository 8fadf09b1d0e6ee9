import { watchPageTouches } from '#/platform/touchLock';

/** What scrolls under a finger. */
function scrollerOf(target: unknown, surface: unknown): Element | undefined {
  for (let view = target as Element | null; view && view !== surface; view = view.parentElement) {
    const { overflowY } = getComputedStyle(view);
    if (/auto|scroll/.test(overflowY) && view.scrollHeight > view.clientHeight) return view;
  }
  return undefined;
}

/**
 * Browsers take a drag across the page for a way back to the page before. It is what scrolls content that is
 * turned clockwise: what is further down comes in from the left.
 */
export function holdTurnedPage(surface: unknown): () => void {
  let last: { x: number; y: number } | undefined;
  let across: boolean | undefined;
  let scroller: Element | undefined;
  return watchPageTouches(surface, {
    onStart([finger]) {
      last = finger;
      across = undefined;
      scroller = scrollerOf(finger?.target, surface);
    },
    onMove([finger]) {
      if (!last || !finger) return false;
      const moved = finger.x - last.x;
      across ??= Math.abs(moved) > Math.abs(finger.y - last.y);
      if (across && scroller) scroller.scrollTop += moved;
      last = finger;
      return across;
    },
    onEnd: () => undefined,
  });
}
