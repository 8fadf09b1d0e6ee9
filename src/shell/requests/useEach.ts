import { useEffect, useEffectEvent, useState } from 'react';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import { leaveEndedSession } from './endedSession';
import { useNextLook } from './useSignals';

interface Each<Found> {
  ids: readonly number[];
  /** What else the answers depend on: those for another scope are forgotten. */
  scope?: string;
  read: (id: number, signal: AbortSignal) => Promise<Found>;
}

interface Known<Found> {
  scope: string;
  found: ReadonlyMap<number, Found>;
  failed: ReadonlySet<number>;
}

const AT_ONCE = 3;

/**
 * Reads what belongs to each of several records, a few at a time. Whatever has come is there at once
 * and is asked for only once; what failed holds up nothing, and is asked for again with the next
 * records, by `retry`, and when the user or the network is back.
 */
export function useEach<Found>({ ids, scope = '', read }: Each<Found>) {
  const nothing = (): Known<Found> => ({ scope, found: new Map(), failed: new Set() });
  const [kept, setKept] = useState(nothing);
  const [turn, setTurn] = useState(0);
  const known = kept.scope === scope ? kept : nothing();
  const wanted = ids.join();

  const begin = useEffectEvent(({ signal }: AbortController) => {
    const waiting = ids.filter((id) => !known.found.has(id));
    const isSameSession = captureAuthSessionScope();
    const isCurrent = () => !signal.aborted && isSameSession();
    const keep = (change: (before: Known<Found>) => Partial<Known<Found>>) =>
      setKept((before) => {
        const same = before.scope === scope ? before : nothing();
        return { ...same, ...change(same) };
      });
    const work = async () => {
      for (let id = waiting.shift(); id !== undefined && isCurrent(); id = waiting.shift()) {
        const own = id;
        try {
          const data = await read(own, signal);
          if (isCurrent()) keep(({ found }) => ({ found: new Map(found).set(own, data) }));
        } catch (failure) {
          if (!isCurrent() || (await leaveEndedSession(failure)) || !isCurrent()) return;
          keep(({ failed }) => ({ failed: new Set(failed).add(own) }));
        }
      }
    };
    if (known.failed.size > 0) keep(() => ({ failed: new Set() }));
    for (let at = 0; at < AT_ONCE; at += 1) void work();
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: each of them asks for what is missing
  useEffect(() => {
    const reading = new AbortController();
    begin(reading);
    return () => reading.abort();
  }, [wanted, scope, turn]);

  const failed = ids.filter((id) => known.failed.has(id));
  const retry = () => setTurn((before) => before + 1);
  useNextLook(() => {
    if (failed.length > 0) retry();
  });
  return {
    found: known.found,
    failed,
    /** Some are still to come. */
    loading: ids.some((id) => !known.found.has(id) && !known.failed.has(id)),
    retry,
  };
}
