import { createContext, type Ref, useEffect, useRef } from 'react';
import type { HostInstance } from 'react-native';
import { leadTo } from '#/platform/screenFocus';

/** Android leads only to what is `accessible`. */
export const ledTo = (ref: Ref<HostInstance> | undefined) => ({ ref, accessible: true });

/** Takes the heading of the screen. */
export const ScreenHeading = createContext<Ref<HostInstance> | undefined>(undefined);

/**
 * Spread onto the heading of what takes another's place, such as the next question: the focus goes there whenever
 * the content is another one than before.
 */
export function useArrival(content: string, before = content) {
  const heading = useRef<HostInstance>(null);
  const known = useRef(before);
  useEffect(() => {
    if (known.current === content) return;
    known.current = content;
    leadTo(heading.current);
  }, [content]);
  return ledTo(heading);
}
