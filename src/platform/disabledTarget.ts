import type { Ref } from 'react';
import type { HostInstance, PressableProps } from 'react-native';

/** Spread onto a `Pressable` behind its own properties: whether it takes presses. */
export const useDisabledTarget = (
  ref: Ref<HostInstance> | undefined,
  disabled: boolean,
  /** Announced as disabled, but a press still arrives. */
  locked: boolean,
): PressableProps & { ref?: Ref<HostInstance> } => ({
  ref,
  'aria-disabled': disabled || locked,
  // This is announced as well: a plain false would hide that the target is locked.
  disabled: disabled || undefined,
});
