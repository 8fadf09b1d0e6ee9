import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useState } from 'react';
import type { Id } from '#/backend/types';
import { createRequestGuard, type RequestGuard } from './requestGuard';

/**
 * One guard for all that a screen or sheet asks of the server. `about` names the athlete and the
 * record it shows: when one of them changes, answers about the former ones no longer count.
 */
export function useRequestGuard(
  ...about: (Id | null | undefined)[]
): Pick<RequestGuard, 'write' | 'startRead'> & { busy: boolean } {
  // Nothing around a component that is drawn outside the navigation.
  const navigation = useContext(NavigationContext);
  const [busy, setBusy] = useState(false);
  const [guard] = useState(() =>
    createRequestGuard({ isFocused: () => navigation?.isFocused() ?? true, onBusy: setBusy }),
  );
  const subject = about.join(' ');
  // biome-ignore lint/correctness/useExhaustiveDependencies: another subject ends the visit
  useEffect(() => guard.leave, [guard, subject]);
  return { busy, write: guard.write, startRead: guard.startRead };
}
