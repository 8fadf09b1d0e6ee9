import { type Ref, useImperativeHandle, useLayoutEffect, useRef } from 'react';
import type { HostInstance, PressableProps } from 'react-native';

const deaf = {
  tabIndex: -1,
  onPress: undefined,
  onLongPress: undefined,
  onPressIn: undefined,
  onPressOut: undefined,
  onKeyDown: undefined,
} as const;

/**
 * A disabled button of a browser loses the focus, and the keyboard begins anew at the top of the page. This one
 * keeps it while it is at work or at its end, and is only passed over by the tab key.
 */
export function useDisabledTarget(
  ref: Ref<HostInstance> | undefined,
  disabled: boolean,
  locked: boolean,
): PressableProps & { ref?: Ref<HostInstance> } {
  const target = useRef<HTMLElement>(null);
  useImperativeHandle(ref, () => target.current as unknown as HostInstance, []);
  // As a property it would take the presses away as well, which tell why a button is locked.
  const announced = disabled || locked;
  useLayoutEffect(() => {
    if (announced) target.current?.setAttribute('aria-disabled', 'true');
    else target.current?.removeAttribute('aria-disabled');
  }, [announced]);
  return { ref: target as never, ...(disabled && deaf) };
}
