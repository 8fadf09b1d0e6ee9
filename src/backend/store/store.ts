import { useSyncExternalStore } from 'react';
import { invalidateReadResources } from '#/backend/http/readCache';
import { subscribeSavedWorkouts } from '#/backend/services/savedWorkouts';
import { registerSignOutStep } from '#/backend/session/signOutSteps';
import { clearOfflineReads } from '#/backend/storage/offlineReads';
import {
  type Dispatch,
  purgeCalendar,
  resetAthlete,
  resetAthletes,
  resetMe,
  resetMetrics,
  resetNotes,
  resetNotification,
  resetWorkout,
  WORKOUT_SAVED,
} from './actions';
import { initialState, type RootState, rootReducer } from './slices';

export type { Dispatch } from './actions';
export type { RootState } from './slices';

let state = initialState;
const readers = new Set<() => void>();

export const getState = (): RootState => state;

/** Applies the action at once, then tells the readers. */
export const dispatch: Dispatch = (action) => {
  const next = rootReducer(state, action);
  if (next === state) return;
  state = next;
  for (const reader of [...readers]) reader();
};

/** Calls back after each change of the state. */
export function subscribe(reader: () => void): () => void {
  readers.add(reader);
  return () => void readers.delete(reader);
}

/**
 * Draws the caller again when the selected value is another one. The selector picks what the
 * state holds: one that builds a new record each time would draw without end.
 */
export function useAppSelector<Selected>(selector: (state: RootState) => Selected): Selected {
  const select = () => selector(state);
  return useSyncExternalStore(subscribe, select, select);
}

const resets = [
  resetMe,
  resetAthlete,
  resetAthletes,
  resetMetrics,
  resetWorkout,
  resetNotes,
  resetNotification,
  purgeCalendar,
];

/** Empties all that a user filled, at once. */
const emptyStore = (send: Dispatch) => Promise.all(resets.map((reset) => reset(send)));

registerSignOutStep('store', (signOut) => emptyStore(signOut.dispatch ?? dispatch));

subscribeSavedWorkouts((workoutId, payload) => {
  dispatch({ type: WORKOUT_SAVED, payload, meta: { workoutId } });
});

/** Drops every answer of the server that the app keeps, in case one of them can't be shown. */
export function forgetAnswers(): void {
  clearOfflineReads();
  invalidateReadResources();
  void emptyStore(dispatch);
}
