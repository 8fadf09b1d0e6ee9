import { useEffect, useRef, useState } from 'react';
import type { HostInstance } from 'react-native';
import { after } from './after';
import { keepPlace, type Place } from './browserFocus';
import type { ScreenFocus } from './screenFocus';

/** The keyboard and screen readers go on at this element. */
export function leadTo(view: HostInstance | null): void {
  if (!(view instanceof HTMLElement)) return;
  // Who types goes on typing, unless another screen lies over the field.
  if (document.activeElement?.matches(':not([inert] *):is(input, textarea)')) return;
  // Only what the tab key passes over shows no frame.
  if (view.tabIndex < 0) {
    view.tabIndex = -1;
    view.style.outline = 'none';
  }
  view.focus({ preventScroll: true });
}

/**
 * The focus follows to the screen that comes to the front, unless what was pressed is still there, as a tab is: to
 * the heading of a new one, or else to all of it by its name, and back to where it was in one that others covered.
 * `bar` is the room of the tab bar.
 */
export function useScreenFocus(inFront: boolean, name?: string, bar?: number): ScreenFocus {
  const screen = useRef<HTMLElement>(null);
  const title = useRef<HostInstance>(null);
  const place = useRef<Place>(null);
  const [heading] = useState(() => (view: HostInstance | null) => {
    title.current = view;
    // The screen's code came late.
    if (view && document.activeElement === screen.current) leadTo(view);
  });
  const [view] = useState(() => ({
    ref: screen,
    tabIndex: -1,
    // Without a role it would be called by all that stands in it.
    role: 'group',
  }));
  useEffect(() => {
    if (!screen.current) return undefined;
    const kept = keepPlace(screen.current, () =>
      leadTo(title.current ?? (screen.current as unknown as HostInstance)),
    );
    place.current = kept;
    return kept.forget;
  }, []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: with the bar goes what was pressed in it
  useEffect(() => {
    if (!inFront) return undefined;
    // By then the screen before is out of reach.
    return after(0, () => place.current?.goOn());
  }, [inFront, bar]);
  return { heading, view: { ...view, 'aria-label': name } as object };
}
