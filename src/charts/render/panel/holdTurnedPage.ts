import { watchPageTouches } from '#/platform/touchLock';

/** Of content that is turned clockwise, what is further down comes in from the left. */
function hasMore({ scrollTop, scrollHeight, clientHeight }: Element, toRight: boolean): boolean {
  return toRight ? scrollHeight - clientHeight - scrollTop > 1 : scrollTop > 0;
}

function canScroll(target: unknown, surface: unknown, toRight: boolean): boolean {
  let view = target as Element | null;
  for (; view && view !== surface; view = view.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(view).overflowY) && hasMore(view, toRight)) return true;
  }
  return false;
}

/**
 * Browsers take a drag across the page, which is what scrolls turned content, for a way back to the
 * page before, unless it begins to scroll something.
 */
export function holdTurnedPage(surface: unknown): () => void {
  let start: { x: number; y: number } | undefined;
  let held: boolean | undefined;
  return watchPageTouches(surface, {
    onStart([finger]) {
      start = finger;
      held = undefined;
    },
    onMove([finger]) {
      if (!start || !finger) return false;
      const [across, along] = [finger.x - start.x, finger.y - start.y];
      held ??= Math.abs(across) > Math.abs(along) && !canScroll(finger.target, surface, across > 0);
      return held;
    },
    onEnd: () => undefined,
  });
}
