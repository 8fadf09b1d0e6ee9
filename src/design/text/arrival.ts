import { createContext, type Ref, useContext, useEffect, useImperativeHandle, useRef } from 'react';
import type { HostInstance } from 'react-native';
import { leadTo } from '#/platform/screenFocus';

/** Android leads only to what is `accessible`. */
export const ledTo = <Target extends Ref<HostInstance> | undefined>(ref: Target) => ({
  ref,
  accessible: true,
});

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

/** The same for the heading that a screen begins with, where its content changes by steps. */
export function useScreenArrival(content: string, before = content) {
  const heading = useArrival(content, before);
  const { ref } = heading;
  useImperativeHandle(useContext(ScreenHeading), () => ref.current as HostInstance, [ref]);
  return heading;
}
