import { useEffect, useRef, useState } from 'react';
import type { Id } from '#/backend/types';
import { openGarminAuthorization } from './garminAuthorization';
import { GarminConnectionPreflightError } from './networkCountry';

interface GarminLinking {
  connecting: boolean;
  /** Why Garmin's page can't be reached, until the next attempt says otherwise. */
  blockReason: 'iran' | 'unavailable' | null;
}

const AT_REST: GarminLinking = { connecting: false, blockReason: null };

/** Links a user's Garmin account; `onFailure` hears of all that the user can't help by a VPN. */
export function useGarminConnection(
  userId: Id | null | undefined,
  onFailure: (error: unknown) => void,
) {
  const [linking, setLinking] = useState(AT_REST);
  const attempt = useRef<AbortController>(null);
  const tell = useRef(onFailure);
  useEffect(() => {
    tell.current = onFailure;
  });

  const cancel = () => {
    attempt.current?.abort();
    attempt.current = null;
    setLinking(AT_REST);
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: an attempt belongs to its user
  useEffect(() => cancel, [userId]);

  const connect = async (): Promise<void> => {
    if (!userId || attempt.current) return;
    const own = new AbortController();
    attempt.current = own;
    setLinking((before) => ({ ...before, connecting: true }));
    let blockReason: GarminLinking['blockReason'] = null;
    try {
      await openGarminAuthorization(userId, own.signal);
    } catch (error) {
      if (own.signal.aborted) return;
      if (error instanceof GarminConnectionPreflightError) blockReason = error.reason;
      else tell.current(error);
    }
    if (attempt.current !== own) return;
    attempt.current = null;
    setLinking({ connecting: false, blockReason });
  };

  return { ...linking, connect, cancel };
}
