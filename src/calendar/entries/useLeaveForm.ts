import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { useScreen } from '#/shell/navigation/useScreen';
import { useUnsavedChanges } from '#/shell/navigation/useUnsavedChanges';

interface FormState {
  /** The user has changed something, which a save that is still under way may fail to keep. */
  dirty: boolean;
  /** The token of the save, once all of it is saved. */
  saved: number | undefined;
}

/**
 * Asks before a changed form is left, and leaves one that was saved: at once, or when the user comes
 * back to it. `begunIn` names the screen that ends with it.
 */
export function useLeaveForm(
  { dirty, saved }: FormState,
  leave: (token: number) => void,
  begunIn?: string,
): void {
  const { navigation } = useScreen();
  const focused = useIsFocused();
  const { leaveSaved } = useUnsavedChanges(navigation, dirty && saved === undefined);
  const go = useEffectEvent((token: number) => leaveSaved(() => leave(token), begunIn));
  useEffect(() => {
    if (saved !== undefined && focused) go(saved);
  }, [saved, focused]);
}
