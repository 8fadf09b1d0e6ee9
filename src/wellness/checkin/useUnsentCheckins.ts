/*
 * Holds one session for a user in an effect and flushes it at once, each minute and when the app
 * returns; it gives nothing back to the component.
 */
import { useEffect } from 'react';
import { subscribeAppReturn } from '#/backend/services/appReturn';
import { registerSignOutStep } from '#/backend/session/signOutSteps';
import { noteSaved } from '#/backend/store/saved';
import { dailyCheckinApi } from './checkinApi';
import { type CheckinStorage, DailyCheckinSession } from './DailyCheckinSession';

const MINUTE_MS = 60_000;

/** Sends what a coach has answered for himself, also while he looks at somebody else. */
export function useUnsentCheckins(user: number | undefined, storage: CheckinStorage): void {
  useEffect(() => {
    if (user === undefined) return undefined;
    const saved = () => void noteSaved(user);
    const session = new DailyCheckinSession(user, dailyCheckinApi(user), storage, saved);
    // A failure is dropped here because the next minute or return tries again with the same
    // session.
    const send = () => void session.flush(true).catch(() => undefined);
    send();
    const timer = setInterval(send, MINUTE_MS);
    const stops = [
      subscribeAppReturn(send),
      registerSignOutStep('files', () => session.forgetDay()),
      () => clearInterval(timer),
    ];
    return () => {
      // Ending the subscriptions only prevents new flushes; this flag is for one that is already
      // under way.
      session.stopped = true;
      for (const stop of stops) stop();
    };
  }, [user, storage]);
}
