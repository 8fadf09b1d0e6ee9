import { type Dispatch, type SetStateAction, useEffect, useEffectEvent, useState } from 'react';
import { athleteDataRevision } from '#/backend/services/changeBus';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import type { Id } from '#/backend/types';
import { useLocale } from '#/locale/useLocale';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useNextLook } from '#/shell/requests/useSignals';
import { type LoadedWorkout, loadWorkout } from './loadWorkout';

/** Streams are long. */
const MOST_KEPT = 4;

interface Wanted {
  /** Nothing is loaded without one. */
  id: number | undefined;
  owner: Id | null | undefined;
  /** When it changes, what failed or is out of date is asked for again. */
  turn: number;
}

/** What came of loading a workout. */
interface Outcome {
  id: number;
  /** The server answers in the user's language. */
  locale: string;
  revision: string;
  isSameSession: () => boolean;
  loaded?: LoadedWorkout;
  error?: unknown;
}

type Change = Dispatch<SetStateAction<readonly Outcome[]>>;

/**
 * Two workouts, each loaded by itself. The last few stay, so that going back to one, or changing the
 * places of both, needs no request.
 */
export function useLoadedWorkouts(a: Wanted, b: Wanted) {
  const [kept, change] = useState<readonly Outcome[]>([]);
  if (kept.length > MOST_KEPT) {
    const oldest = kept.find(({ id }) => id !== a.id && id !== b.id);
    change(kept.filter((each) => each !== oldest));
  }
  return [useLoadedWorkout(a, kept, change), useLoadedWorkout(b, kept, change)] as const;
}

function useLoadedWorkout({ id, owner, turn }: Wanted, kept: readonly Outcome[], change: Change) {
  const { locale } = useLocale();
  const outcome = kept.find((each) => each.id === id && each.locale === locale);
  const { loaded, error } = outcome ?? {};
  const loading = id !== undefined && !outcome;

  const others = (before: readonly Outcome[]) => before.filter((each) => each.id !== id);
  const forget = () => change(others);
  const look = useEffectEvent(() => {
    const isUsable =
      loaded && outcome?.revision === athleteDataRevision(owner || 0) && outcome.isSameSession();
    if (outcome && !isUsable) forget();
  });
  const load = useEffectEvent((workoutId: number, signal: AbortSignal) => {
    const begun = {
      id: workoutId,
      locale,
      revision: athleteDataRevision(owner || 0),
      isSameSession: captureAuthSessionScope(),
    };
    const keep = (found: Pick<Outcome, 'loaded' | 'error'>) => {
      if (signal.aborted || !begun.isSameSession()) return;
      change((before) => [...others(before), { ...begun, ...found }]);
    };
    loadWorkout(workoutId, signal).then(
      (workout) => keep({ loaded: workout }),
      async (failure) => {
        if (!signal.aborted && !(await leaveEndedSession(failure))) keep({ error: failure });
      },
    );
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each turn looks anew
  useEffect(() => look(), [id, locale, turn]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the server answers in the language
  useEffect(() => {
    if (id === undefined || !loading) return undefined;
    const reading = new AbortController();
    load(id, reading.signal);
    return () => reading.abort();
  }, [id, locale, loading]);

  useNextLook(() => {
    if (error) forget();
  });
  return { loaded, error, loading, retry: forget };
}
