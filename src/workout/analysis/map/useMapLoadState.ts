import { useEffect, useLayoutEffect, useState } from 'react';
import { after } from '#/platform/after';

export const MAP_ATTEMPT_TIMEOUT_MS = 12_000;

interface Load {
  /** 0 asks the first host for its tiles, 1 the other one, 2 another service. */
  attempt: number;
  /** Counts the fresh loads: each begins with a map of its own. */
  generation: number;
  loading: boolean;
  failed: boolean;
}

export interface MapLoadState extends Load {
  retry: () => void;
  /** Both count only for the attempt that they were handed out with. */
  fail: () => void;
  ready: () => void;
}

const fresh = ({ generation }: Load): Load => ({
  attempt: 0,
  generation: generation + 1,
  loading: true,
  failed: false,
});

function afterFailure(load: Load): Load {
  if (!load.loading) return load;
  if (load.attempt < 2) return { ...load, attempt: load.attempt + 1 };
  return { ...load, loading: false, failed: true };
}

/** Leads a map through up to three attempts; the clock stands still while it isn't active. */
export function useMapLoadState(mapType: number, active: boolean): MapLoadState {
  const [load, setLoad] = useState<Load>({
    attempt: 0,
    generation: 0,
    loading: true,
    failed: false,
  });
  const { attempt, generation, loading } = load;

  const [retry] = useState(() => () => setLoad(fresh));
  // biome-ignore lint/correctness/useExhaustiveDependencies: another map type is loaded anew
  useLayoutEffect(retry, [mapType]);

  const ofThis = (change: (load: Load) => Load) => () =>
    setLoad((now) =>
      now.attempt === attempt && now.generation === generation ? change(now) : now,
    );
  const fail = ofThis(afterFailure);
  const ready = ofThis((now) => ({ ...now, loading: false, failed: false }));

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt has its own time
  useEffect(
    () => (active && loading ? after(MAP_ATTEMPT_TIMEOUT_MS, fail) : undefined),
    [active, loading, attempt, generation],
  );
  return { ...load, retry, fail, ready };
}
