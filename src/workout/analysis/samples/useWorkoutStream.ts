/*
 * Loads the samples of a workout and keeps them across pauses of the hook. The effect first tries
 * the samples kept in a ref, then the copy in memory, which is refreshed in the background, and
 * finally the server once the app is idle. After a wait, results pass isCurrent before they touch
 * the state, so a late answer for another workout or an ended session is dropped. The state
 * carries its workout's id, which lets the render ignore what belongs to another one.
 */
import equal from 'fast-deep-equal';
import { useEffect, useRef, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { isRefused } from '#/backend/http/errors';
import { captureAuthSessionScope } from '#/backend/session/authSession';
import type { Id, StreamRaw } from '#/backend/types';
import { whenIdle } from '#/platform/idle';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useAppReturn } from '#/shell/requests/useSignals';
import { extractStreamRaw } from '#/workout-model/streams/parse';

/** How long the samples of a workout count as new, in milliseconds. */
const FRESH_MS = 300_000;

interface LoadState {
  workoutId: Id;
  raw: StreamRaw | null;
  loading: boolean;
  error: boolean;
}

const unread = (workoutId: Id): LoadState => ({
  workoutId,
  raw: null,
  loading: false,
  error: false,
});

/**
 * Lives in a ref, so it outlasts runs of the effect but not the component. It counts as fresh only
 * for the same workout and session.
 */
interface KeptStream {
  workoutId: Id;
  raw: StreamRaw;
  at: number;
  isSameSession: () => boolean;
}

/**
 * An answer without samples throws, so callers treat it like a failed request.
 */
async function readStream(workoutId: Id, force = false): Promise<StreamRaw> {
  const raw = extractStreamRaw(await ApiService.getWorkoutData(workoutId, { force }));
  if (!raw) throw new Error('The answer has no samples');
  return raw;
}

/**
 * A failing read of memory counts as no copy, and the load goes on to the server.
 */
async function heldStream(workoutId: Id): Promise<StreamRaw | null> {
  return extractStreamRaw(await ApiService.getCachedWorkoutData(workoutId).catch(() => null));
}

/**
 * The samples of a workout, read while `enabled`. Those that memory still has are shown at once and
 * read again meanwhile. As long as the same samples come, they stay the same object.
 */
export function useWorkoutStream(workoutId: Id, enabled: boolean) {
  const [state, setState] = useState(() => unread(workoutId));
  const [reloads, setReloads] = useState(0);
  const kept = useRef<KeptStream>(undefined);
  const asked = enabled && Number(workoutId) > 0;

  useEffect(() => {
    if (!asked) return undefined;
    const isSameSession = captureAuthSessionScope();
    let live = true;
    let stopWaiting: (() => void) | undefined;
    const isCurrent = () => live && isSameSession();

    const change = (next: Partial<LoadState>) =>
      setState((before) => {
        const own = before.workoutId === workoutId ? before : unread(workoutId);
        // Undefined leaves the samples as they are, null clears them, and equal ones are swapped
        // for the old object so that memoized readers don't compute again.
        const raw = next.raw && equal(own.raw, next.raw) ? own.raw : next.raw;
        return { ...own, ...next, ...(raw !== undefined && { raw }) };
      });
    const show = (raw: StreamRaw) => change({ raw, loading: false, error: false });
    const keep = (raw: StreamRaw) => {
      kept.current = { workoutId, raw, at: Date.now(), isSameSession };
      show(raw);
    };

    async function refresh() {
      try {
        const raw = await readStream(workoutId);
        if (isCurrent()) keep(raw);
      } catch (failure) {
        // Without a connection the samples at hand are as good as any.
        if (!isCurrent() || (await leaveEndedSession(failure)) || !isCurrent()) return;
        if (!isRefused(failure)) return;
        kept.current = undefined;
        change({ raw: null, loading: false, error: true });
      }
    }

    async function load() {
      try {
        const raw = await readStream(workoutId, reloads > 0);
        if (isCurrent()) keep(raw);
      } catch (failure) {
        // Checked twice because the workout or session may change while leaveEndedSession is
        // awaited. The change below names no samples, so those on screen stay.
        if (!isCurrent() || (await leaveEndedSession(failure)) || !isCurrent()) return;
        change({ loading: false, error: true });
      }
    }

    async function begin() {
      // The count of reloads doesn't go back, so after one reload this hook skips the copy for
      // later workouts too.
      const held = reloads === 0 ? await heldStream(workoutId) : null;
      if (!isCurrent()) return;
      if (held) {
        keep(held);
        void refresh();
        return;
      }
      change({ loading: true, error: false });
      // A large answer would make the screen stumble that is still moving in.
      stopWaiting = whenIdle(() => void load());
    }

    const last = kept.current;
    const fresh =
      last?.workoutId === workoutId && last.isSameSession() && Date.now() - last.at < FRESH_MS;
    if (last && fresh) show(last.raw);
    else {
      kept.current = undefined;
      void begin();
    }
    return () => {
      live = false;
      stopWaiting?.();
    };
  }, [asked, workoutId, reloads]);

  // Right after a change of workout the state still holds the previous one, until the effect has
  // run.
  const { raw, loading, error } = state.workoutId === workoutId ? state : unread(workoutId);
  const reload = () => {
    // Otherwise the effect would find these samples fresh and ask nobody.
    kept.current = undefined;
    setState({ workoutId, raw, loading: asked, error: false });
    setReloads((before) => before + 1);
  };
  useAppReturn(() => {
    if (asked && error && !raw) reload();
  });
  return {
    streamRaw: raw,
    loading: asked && (loading || (!raw && !error)),
    error,
    reload,
  };
}
