/*
 * Ties the following of an export to the life of a component: each workout id gets its own
 * follower, whose news becomes state, and the old one is stopped when the id changes or the
 * component goes.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import type { Id } from '#/backend/types';
import { type FollowedExport, followExport } from './followExport';

/** Where a workout is on its way to Strava; `load(true)` sends it. */
export function useStravaExport(workoutId: Id) {
  // Busy from the first render, as the effect sends a request at once.
  const [shown, setShown] = useState<FollowedExport>({ busy: true, error: false });
  const followed = useRef<ReturnType<typeof followExport>>(undefined);
  useEffect(() => {
    const own = followExport(workoutId, setShown);
    followed.current = own;
    return own.stop;
  }, [workoutId]);
  // Reads the ref at the time of the call, so one stable function reaches the current follower.
  const load = useCallback((send = false) => void followed.current?.load(send), []);
  return { ...shown, load };
}
