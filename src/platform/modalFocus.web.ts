import {
  type KeyboardEvent,
  type Ref,
  useCallback,
  useEffect,
  useInsertionEffect,
  useLayoutEffect,
  useRef,
} from 'react';
import type { HostInstance, ViewProps } from 'react-native';
import { goOnInFront, isNowhere, isStop, isThere, keepPlace, STOPS } from './browserFocus';

const arrows: Record<string, ['left' | 'top', step: 1 | -1]> = {
  ArrowLeft: ['left', -1],
  ArrowRight: ['left', 1],
  ArrowUp: ['top', -1],
  ArrowDown: ['top', 1],
};

/** To the next option as they are seen; where nothing has the focus yet, to the chosen one. */
function followArrow(event: KeyboardEvent<HTMLElement>): void {
  const [edge, step] = arrows[event.key] ?? [];
  if (!edge || !step || event.defaultPrevented) return;
  const place = (element: HTMLElement) => element.getBoundingClientRect()[edge];
  const options = [
    ...event.currentTarget.querySelectorAll<HTMLElement>('[role="tab"], [role="radio"]'),
  ]
    .filter(isThere)
    .sort((one, other) => place(one) - place(other));
  const at = options.indexOf(document.activeElement as HTMLElement);
  const chosen = options.find((option) => option.ariaChecked === 'true') ?? options[0];
  const next = event.target === event.currentTarget ? chosen : at >= 0 && options[at + step];
  if (!next) return;
  event.preventDefault();
  next.focus();
}

/** Spread onto a row of options: the arrow keys lead from one to the next. */
export const arrowKeys: ViewProps = { onKeyDown: followArrow } as object;

/**
 * Spread onto the view that fills a modal: the tab key goes round inside it, the arrow keys lead
 * through its options, and Escape doesn't reach the screen behind. The view itself must take the
 * focus, so that the keys arrive here.
 */
export const modalKeys: ViewProps = {
  // Without a role it would be called by all that stands in it.
  role: 'group',
  onKeyDown(event: KeyboardEvent<HTMLElement>): void {
    followArrow(event);
    if (event.key === 'Escape') event.stopPropagation();
    if (event.key !== 'Tab') return;
    const root = event.currentTarget;
    const { activeElement } = document;
    // React hands on here what happens in a modal on top of this one.
    if (!root.contains(activeElement)) return;
    // What was pressed keeps the focus while it is at work.
    const stops = [...root.querySelectorAll<HTMLElement>(`${STOPS}, [tabindex="-1"]`)].filter(
      (element) => element === activeElement || isStop(element),
    );
    const [end, next] = event.shiftKey ? [stops[0], stops.at(-1)] : [stops.at(-1), stops[0]];
    const leaving = activeElement === end || (event.shiftKey && activeElement === root);
    if (!leaving && end) return;
    event.preventDefault();
    next?.focus();
  },
} as object;

/** Spread onto the same view: Escape closes the modal as soon as it opens, and none below it. */
export const escapeKey = (close: () => void): ViewProps =>
  ({
    onKeyUp(event: KeyboardEvent<HTMLElement>): void {
      if (event.key !== 'Escape') return;
      event.stopPropagation();
      close();
    },
  }) as object;

/** Screen readers call a modal by its first heading, also when that comes late or changes, unless it has a name already. */
function nameByHeading(dialog: Element): () => void {
  if (dialog.hasAttribute('aria-label')) return () => undefined;
  const name = () => {
    const heading = dialog.querySelector('[role="heading"]');
    dialog.setAttribute('aria-label', heading?.textContent ?? '');
  };
  name();
  const watch = new MutationObserver(name);
  watch.observe(dialog, { childList: true, characterData: true, subtree: true });
  return () => {
    watch.disconnect();
    dialog.removeAttribute('aria-label');
  };
}

/** What each open modal stands in, beside the page's own root; the last one lies on top. */
let layers: Element[] = [];

/** `aria-modal` alone doesn't keep every reader out of what lies below. */
function reachOnlyTop(): void {
  const top = layers.at(-1);
  for (const layer of [document.getElementById('root'), ...layers]) {
    if (layer instanceof HTMLElement) layer.inert = top !== undefined && layer !== top;
  }
}

/** For the view that fills a modal: while that is shown it has a name, and nothing below it can be reached. */
export function useModalView(shown: boolean): Ref<HostInstance> | undefined {
  const view = useRef<HostInstance>(null);
  useLayoutEffect(() => {
    const element = view.current as unknown as HTMLElement | null;
    const dialog = element?.closest('[aria-modal]');
    const layer = dialog?.closest('body > *');
    if (!shown || !element || !dialog || !layer) return undefined;
    const stopNaming = nameByHeading(dialog);
    const begin = () => element.focus({ preventScroll: true });
    const place = keepPlace(element, begin);
    layers = [...layers, layer];
    reachOnlyTop();
    if (!element.contains(document.activeElement)) begin();
    return () => {
      stopNaming();
      place.forget();
      layers = layers.filter((each) => each !== layer);
      reachOnlyTop();
    };
  }, [shown]);
  return view;
}

/** What opened the last modal, and before it what that stood in: a sheet may close as it opens the next. */
let openers: HTMLElement[] = [];

const isGone = (element: Element | null): boolean =>
  !element || element === document.body || element.closest('[aria-modal]') !== null;

/** Gives the focus back to what opened the modal; to be called once that is gone. */
export function useFocusReturn(shown: boolean): () => void {
  const chain = useRef<HTMLElement[]>([]);
  // This early, no field inside has taken the focus yet.
  useInsertionEffect(() => {
    if (!shown) return;
    const { activeElement } = document;
    openers = [
      ...(activeElement instanceof HTMLElement ? [activeElement] : []),
      ...(isGone(activeElement) ? openers : []),
    ];
    chain.current = openers;
  }, [shown]);
  const giveBack = useCallback(() => {
    const given = chain.current;
    chain.current = [];
    if (given.length === 0 || !isNowhere()) return;
    const opener = given.find((element) => element !== document.body && isThere(element));
    // It may be half out of sight, or the page has gone on to what was chosen.
    if (opener) opener.focus({ preventScroll: true });
    else goOnInFront();
  }, []);
  useEffect(() => giveBack, [giveBack]);
  return giveBack;
}
