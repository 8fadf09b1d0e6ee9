import { useEffect, useState } from 'react';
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

const fresh = (generation: number): Load => ({
  attempt: 0,
  generation,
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
  const [load, setLoad] = useState(() => fresh(0));
  const [loadedType, setLoadedType] = useState(mapType);
  const { attempt, generation, loading } = load;

  const retry = () => setLoad((now) => fresh(now.generation + 1));
  if (loadedType !== mapType) {
    setLoadedType(mapType);
    retry();
  }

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
