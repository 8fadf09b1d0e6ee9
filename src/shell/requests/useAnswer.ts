import { useEffect, useEffectEvent, useState } from 'react';
import { isRefused } from '#/backend/http/errors';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import type { Id } from '#/backend/types';
import { leaveEndedSession } from './endedSession';
import { useNextLook, useSaves } from './useSignals';

interface Question<Found> {
  /** Names all that is asked for; without it nothing is. */
  ask: string | undefined;
  /**
   * What the answer is about, where that is less than the question: the last answer about it stays
   * until the next one is there.
   */
  about?: string;
  /** Whose saves make the answer stale; without it, anybody's. */
  athleteId?: Id | null;
  /** The question itself changes after each save, as with the `refreshKey` of a home. */
  ofRevision?: boolean;
  read: (signal: AbortSignal) => Promise<Found>;
}

interface Answered<Found> {
  ask: string;
  about: string | undefined;
  turn: number;
  data?: Found;
  error?: unknown;
}

/**
 * What the server answers to a question that changes while a screen is open. An answer goes with its
 * question, and a request that nobody waits for any more is called off. What failed is asked again
 * when the screen or the app is in front again or the network back, and by `retry`.
 */
export function useAnswer<Found>({
  ask,
  about = ask,
  athleteId,
  ofRevision = false,
  read,
}: Question<Found>) {
  const [answered, setAnswered] = useState<Answered<Found>>();
  const [turn, setTurn] = useState(0);
  const readNow = useEffectEvent(read);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each turn asks anew
  useEffect(() => {
    if (ask === undefined) return undefined;
    const reading = new AbortController();
    const { signal } = reading;
    const isSameSession = captureAuthSessionScope();
    const isCurrent = () => !signal.aborted && isSameSession();
    readNow(signal).then(
      (data) => isCurrent() && setAnswered({ ask, about, turn, data }),
      async (error) => {
        if (!isCurrent() || (await leaveEndedSession(error)) || !isCurrent()) return;
        setAnswered((before) => {
          // A revision asks the same once more.
          const isSame = ofRevision ? before?.about === about : before?.ask === ask;
          const data = isSame && !isRefused(error) ? before?.data : undefined;
          return { ask, about, turn, error, data };
        });
      },
    );
    return () => reading.abort();
  }, [ask, about, turn]);

  const again = () => setTurn((before) => before + 1);
  const last = answered?.about === about ? answered : undefined;
  const data = last?.data;
  // While nothing is asked, such as in a sheet that closes, all stays as it was.
  const error = ask === undefined || last?.ask === ask ? last?.error : undefined;
  const retry = () => {
    setAnswered((before) => before && { ...before, error: undefined });
    again();
  };
  useSaves(athleteId, () => {
    if (!ofRevision) again();
  });
  useNextLook(() => {
    if (error) retry();
  });
  return {
    data,
    error,
    /** There is nothing to show yet. */
    loading: ask !== undefined && data === undefined && error === undefined,
    /** The server is asked, whether or not there is something to show meanwhile. */
    reading: ask !== undefined && (last?.ask !== ask || last.turn !== turn),
    retry,
  };
}
