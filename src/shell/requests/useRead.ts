import { useMemo } from 'react';
import { keptOf, type Read, read } from '#/backend/api/read';
import { isRefused } from '#/backend/http/errors';
import { useAnswer } from './useAnswer';
import { useAppReturn } from './useSignals';

/**
 * What a screen shows of the server: the phone's copy at once, then the answer, anew after each save
 * that concerns it and when the app is in front again: others may have changed it. Within a home its
 * `refreshKey` says when to read again.
 */
export function useRead<Body, Found>(what: Read<Body, Found> | undefined, refreshKey?: number) {
  const { data, error, loading, ...rest } = useAnswer({
    ask: what && [what.name, refreshKey].join(' '),
    about: what?.name,
    athleteId: what?.athleteId,
    ofRevision: refreshKey !== undefined,
    read: async (signal) => what && read(what, { signal }),
  });
  useAppReturn(() => {
    if (refreshKey === undefined) rest.retry();
  });
  const kept = useMemo(() => what && keptOf(what), [what]);
  const shown = data ?? (isRefused(error) ? undefined : kept);
  return { ...rest, error, data: shown, loading: loading && shown === undefined };
}
