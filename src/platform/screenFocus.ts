import { type RefCallback, useEffect, useRef, useState } from 'react';
import { AccessibilityInfo, type HostInstance, TextInput, type ViewProps } from 'react-native';
import { after } from './after';

type View = HostInstance | null;

/** Until a screen has come in, and the system has chosen something in it itself. */
const ARRIVAL_MS = 600;

/** Who types goes on typing. */
function focus(view: View): void {
  if (view && !TextInput.State.currentlyFocusedInput()) {
    AccessibilityInfo.sendAccessibilityEvent(view, 'focus');
  }
}

/** What was just drawn stands on the screen by then. */
const DRAWN_MS = 100;

/** Has screen readers go on at this view. */
export const leadTo = (view: View): void => void after(DRAWN_MS, () => focus(view));

export interface ScreenFocus {
  /** For the heading of the screen. */
  heading: RefCallback<HostInstance>;
  /** Spread onto the view around it. */
  view: ViewProps;
}

const noProps: ViewProps = {};

/** Screen readers go on at the heading of a screen that comes to the front. */
export function useScreenFocus(inFront: boolean, _name?: string, _bar?: number): ScreenFocus {
  const title = useRef<View>(null);
  const [heading] = useState(() => (view: View) => {
    title.current = view;
  });
  useEffect(() => (inFront ? after(ARRIVAL_MS, () => focus(title.current)) : undefined), [inFront]);
  return { heading, view: noProps };
}
