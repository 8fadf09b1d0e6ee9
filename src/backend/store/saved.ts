import { notifyAthleteDataChanged, subscribeAthleteData } from '#/backend/services/changeBus';
import type { Id } from '#/backend/types';
import { Refresher } from './loaders';
import { dispatch, getState, subscribe } from './store';

let lastToken = 0;
/** The token of a save whose athlete is known: only that athlete's views need to hear of it. */
let announced = 0;

/** A token that no save had before, even within one millisecond or after the clock was set back. */
export function newRefreshToken(): number {
  lastToken = Math.max(Date.now(), lastToken + 1);
  return lastToken;
}

/**
 * The last step of every accepted write of an athlete's data; without an athlete, of anybody's.
 * A screen that is opened afterwards is given the answer as its `change`: it names the same save.
 */
export function noteSaved(athleteId?: Id | null): number {
  const token = newRefreshToken();
  announced = token;
  notifyAthleteDataChanged(athleteId);
  Refresher(dispatch, token);
  return token;
}

/**
 * Calls back once after each save that concerns the athlete, however many signals announce it: a
 * write of its own accord wakes the athlete's views, and the screen that made it does so again.
 */
export function subscribeSaves(athleteId: Id | null | undefined, listener: () => void): () => void {
  let seen = getState().refresh;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const wake = () => {
    timer ??= setTimeout(() => {
      timer = undefined;
      listener();
    });
  };
  const stops = [
    subscribeAthleteData(athleteId, wake),
    subscribe(() => {
      const { refresh } = getState();
      if (refresh !== seen && refresh !== announced) wake();
      seen = refresh;
    }),
  ];
  return () => {
    clearTimeout(timer);
    for (const stop of stops) stop();
  };
}
