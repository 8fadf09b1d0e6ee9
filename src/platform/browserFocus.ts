import { after } from './after';

/** What the tab key stops at. */
export const STOPS = 'a[href], button, input, textarea, select, iframe, [tabindex="0"]';

/** It is drawn, and nothing lies on top of it. */
const canTake = (element: Element): boolean =>
  element.getClientRects().length > 0 && !element.closest('[inert]');

export const isThere = (element: Element): boolean =>
  canTake(element) && !element.matches(':disabled, [aria-disabled=true]');
export const isStop = (element: HTMLElement): boolean => element.tabIndex >= 0 && isThere(element);

/** Some buttons can be seen only while the keyboard is at them. */
const isSeen = (element: Element): boolean =>
  // Older browsers don't know.
  element.checkVisibility?.({ opacityProperty: true }) ?? true;

/** One would open the keyboard of phones. */
const isField = (element: Element): boolean => element.matches('input, textarea');

/** What had the focus is gone, or lies below something else. */
function isLost(): boolean {
  const { activeElement } = document;
  return !activeElement || activeElement === document.body || !canTake(activeElement);
}

/** How far inside a frame lies that would be cut off outside: round corners of a card leave it whole. */
const FRAME_INSET = 5;

/** The frame of the focus is drawn inside what has it, where the edges of a card lie closer around that. */
function keepFrameWhole(element: HTMLElement): void {
  if (!element.matches(':focus-visible')) return;
  const frame = getComputedStyle(element);
  const room = Number.parseFloat(frame.outlineOffset) + Number.parseFloat(frame.outlineWidth);
  if (!(room > 0)) return;
  const own = element.getBoundingClientRect();
  for (let around = element.parentElement; around; around = around.parentElement) {
    const { overflowX, overflowY } = getComputedStyle(around);
    const edge = around.getBoundingClientRect();
    const isTight =
      (overflowX === 'hidden' && Math.min(own.left - edge.left, edge.right - own.right) < room) ||
      (overflowY === 'hidden' && Math.min(own.top - edge.top, edge.bottom - own.bottom) < room);
    if (!isTight) continue;
    const before = element.style.outlineOffset;
    element.style.outlineOffset = `${-FRAME_INSET}px`;
    const restore = () => {
      element.style.outlineOffset = before;
    };
    element.addEventListener('blur', restore, { once: true });
    return;
  }
}

/** The second of two quick presses was meant for what is gone. */
const DOUBLE_PRESS_MS = 350;

export interface Place {
  root: Element;
  /** Unless something else has the focus, it goes back to what had it here, or on to what follows there. */
  goOn: () => void;
  forget: () => void;
}

let places: readonly Place[] = [];

/**
 * Remembers where the keyboard is in a screen or modal. Browsers put the focus nowhere as soon as what has it is
 * taken away or moved: here it goes on at what follows there. Where all is new, it begins anew.
 */
export function keepPlace(root: HTMLElement, begin: () => void): Place {
  // Moves along with whatever comes and goes before it.
  const spot = document.createRange();
  let last: HTMLElement | undefined;
  let stopWaiting = () => {};

  /** What follows where the last one was, unless all that stands there now is new. */
  function following(): HTMLElement | undefined {
    const stops = [...root.querySelectorAll<HTMLElement>(STOPS)].filter(
      (stop) => isStop(stop) && isSeen(stop) && !isField(stop),
    );
    const next = stops.findIndex((stop) => spot.comparePoint(stop, 0) > 0);
    return next > 0 ? stops[next] : undefined;
  }
  function goOn(): void {
    if (!isLost() || root.closest('[inert]')) return;
    const next = last?.isConnected ? last : following();
    if (next && canTake(next) && !isField(next)) next.focus({ preventScroll: true });
    else begin();
  }

  const note = ({ target }: FocusEvent) => {
    if (target === root || !(target instanceof HTMLElement)) return;
    last = target;
    spot.selectNode(target);
    keepFrameWhole(target);
  };
  const takesLast = ({ removedNodes }: MutationRecord) =>
    [...removedNodes].some((node) => last && node.contains(last));
  const watch = new MutationObserver((changes) => {
    if (document.activeElement !== document.body || !changes.some(takesLast)) return;
    stopWaiting();
    stopWaiting = after(DOUBLE_PRESS_MS, goOn);
  });
  root.addEventListener('focusin', note);
  watch.observe(root, { childList: true, subtree: true });
  const place: Place = {
    root,
    goOn,
    forget() {
      stopWaiting();
      watch.disconnect();
      root.removeEventListener('focusin', note);
      places = places.filter((each) => each !== place);
    },
  };
  places = [...places, place];
  return place;
}

/** The same in what lies in front by now. */
export const goOnInFront = (): void =>
  places.findLast(({ root }) => root.isConnected && !root.closest('[inert]'))?.goOn();

/** Nothing has the focus but, at most, a screen or modal as a whole. */
export const isNowhere = (): boolean =>
  [document.body, ...places.map(({ root }) => root)].some((all) => all === document.activeElement);
