import { useEffect, useEffectEvent, useState } from 'react';
import { leaveEndedSession } from './endedSession';
import type { RequestGuard } from './requestGuard';
import { useNextLook } from './useSignals';

interface Load<Found> {
  startRead: RequestGuard['startRead'];
  /** Fails where there is nothing to show. */
  read: (isCurrent: () => boolean) => Promise<Found>;
  show: (found: Found) => void;
  /** False where the screen opens with nothing to read. */
  wanted?: boolean;
  /** Whom or what it is about: another one is read at once. */
  about?: unknown;
}

/**
 * What a screen reads once, when it opens. A read that failed is tried again when the screen or
 * the app is in front again or the network back, and by `load`.
 */
export function useLoad<Found>({ startRead, read, show, wanted = true, about }: Load<Found>) {
  const [loading, setLoading] = useState(true);
  const [error, setError] = useState<unknown>();

  const load = async (): Promise<void> => {
    if (!wanted) return;
    const { isCurrent } = startRead();
    setLoading(true);
    setError(undefined);
    try {
      const found = await read(isCurrent);
      if (!isCurrent()) return;
      show(found);
    } catch (failure) {
      if ((await leaveEndedSession(failure)) || !isCurrent()) return;
      setError(failure);
    }
    setLoading(false);
  };
  const open = useEffectEvent(() => void load());
  // biome-ignore lint/correctness/useExhaustiveDependencies: something else is read anew
  useEffect(() => open(), [about]);
  useNextLook(() => {
    if (error) void load();
  });
  return { loading: loading && wanted, error, load };
}
