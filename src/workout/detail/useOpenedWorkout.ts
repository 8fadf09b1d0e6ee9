import { useFocusEffect, useNavigation } from '@react-navigation/native';
import { useCallback, useRef, useState } from 'react';
import { isCancelledRead } from '#/backend/http/readCache';
import { isStoredCopy } from '#/backend/storage/offlineReads';
import { sameId } from '#/backend/store/ids';
import { fetchWorkoutMeta, getWorkout } from '#/backend/store/loaders';
import { noteSaved } from '#/backend/store/saved';
import { dispatch, getState, useAppSelector } from '#/backend/store/store';
import type { Id, WorkoutRecord } from '#/backend/types';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { useAppReturn, useSaves } from '#/shell/requests/useSignals';

const held = (id: Id): WorkoutRecord | undefined => {
  const workout = getState().workout?.workout;
  return sameId(workout?.id, id) ? workout : undefined;
};

interface Outcome {
  failure?: unknown;
  detailsFailure?: unknown;
  /** The phone has answered in place of the server. */
  isCopy?: boolean;
}

/** Reads a workout into the store. The answer is what went wrong, also with its details alone. */
async function read(id: Id, whole: boolean, isCurrent: () => boolean): Promise<Outcome> {
  if (whole) {
    const { payload, diagnostics } = await getWorkout(dispatch, id, { isCurrent });
    return { ...diagnostics, isCopy: isStoredCopy(payload) };
  }
  return fetchWorkoutMeta(dispatch, id, {}, isCurrent).then(
    (payload) => ({ isCopy: isStoredCopy(payload) }),
    (failure) => ({ failure }),
  );
}

/**
 * The workout that a screen is about. Such screens may lie on one another and share one place in the
 * store: what stands there counts for the screen it belongs to, and only the one in front reads.
 */
export function useOpenedWorkout(id: Id) {
  const workout = useAppSelector(() => held(id));
  const navigation = useNavigation();
  const { startRead } = useRequestGuard(id);
  const [failed, setFailed] = useState<{ id: Id; failure: unknown }>();
  /** What the last read that reached the store was for, and the last one that had all of it. */
  const upToDate = useRef<Id>(undefined);
  const complete = useRef<Id>(undefined);
  const changedHere = useRef(false);

  const reload = useCallback(
    async (wanted = true) => {
      // The answers of a read that is still under way won't count any more.
      const whole = wanted || complete.current !== id;
      const { isInFront } = startRead();
      upToDate.current = undefined;
      if (whole) complete.current = undefined;
      setFailed(undefined);
      const { failure, detailsFailure, isCopy } = await read(id, whole, isInFront);
      if (!isInFront() || isCancelledRead(failure)) return;
      if (failure === undefined && held(id)) {
        if (detailsFailure) return setFailed({ id, failure: detailsFailure });
        if (!isCopy) upToDate.current = id;
        if (whole) complete.current = id;
      } else if (!(await leaveEndedSession(failure))) {
        setFailed({ id, failure: failure ?? new Error('Workout unavailable') });
      }
    },
    [id, startRead],
  );

  useFocusEffect(
    useCallback(() => {
      if (upToDate.current !== id || !held(id)) void reload();
    }, [id, reload]),
  );
  useAppReturn(() => void reload());
  useSaves(workout?.user_id, () => {
    if (!changedHere.current) void reload();
    changedHere.current = false;
  });

  return {
    /** Nothing until it is there. */
    workout,
    /** Why it isn't. */
    error: !workout && failed?.id === id ? failed.failure : undefined,
    /** What was measured in it couldn't be read. */
    lacksDetails: failed?.id === id && Object.keys(workout?.details ?? {}).length === 0,
    reload: () => void reload(),
    /** Ends a write about the record alone: its samples and laps needn't be read again. */
    async recordSaved(): Promise<void> {
      // A covered screen hears of its own save too, once it is in front.
      changedHere.current = navigation.isFocused();
      noteSaved(workout?.user_id);
      if (changedHere.current) await reload(false);
    },
  };
}
