/*
 * Keeps one check-in alive for as long as a component shows it, and turns what it reports into
 * React state. The effect creates it for an owner, shows an empty view with its actions, and asks
 * for the first refresh. After that a minute timer, the app coming to the front, a reconnection
 * and a new sign-in drive it, while each reported view replaces the state. The cleanup ends these
 * subscriptions and then stops the check-in.
 */
import { useEffect, useMemo, useState } from 'react';
import { subscribeReconnection } from '#/backend/http/connectivity';
import { subscribeSignedInAgain } from '#/backend/services/appReturn';
import { registerSignOutStep } from '#/backend/session/signOutSteps';
import { noteSaved } from '#/backend/store/saved';
import { askToDiscard } from '#/design/text/unsavedInput';
import { isAppActive, subscribeAppFront } from '#/platform/appState';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import type { DailyCheckinApi } from './checkinApi';
import type { CheckinStorage } from './DailyCheckinSession';
import { createDailyCheckin, emptyView } from './dailyCheckin';
import type { DailyCheckinActions, DailyCheckinState, DailyCheckinView } from './types';

const MINUTE_MS = 60_000;

/** The question that every changed form asks before it is left. */
const mayLoseAnswers = () => new Promise<boolean>(askToDiscard);

/**
 * Returned while no check-in belongs to the arguments, so callers can use an action without
 * testing for it first.
 */
const noActions: DailyCheckinActions = {
  open: async () => undefined,
  correct: () => undefined,
  close: async () => true,
  change: () => undefined,
  submit: async () => undefined,
  editCompleted: () => undefined,
  refresh: async () => undefined,
  reloadLatest: async () => false,
  loadHistory: async () => undefined,
  canPrompt: () => false,
};

interface Shown {
  api: DailyCheckinApi;
  actions: DailyCheckinActions;
  view: DailyCheckinView;
}

/** The daily check-in of one user; empty without one, and until the next one's is read. */
export function useDailyCheckin(
  owner: number | undefined,
  api: DailyCheckinApi,
  storage: CheckinStorage,
): DailyCheckinState {
  const [shown, setShown] = useState<Shown>();
  useEffect(() => {
    if (owner === undefined) return undefined;
    const checkin = createDailyCheckin({
      owner,
      api,
      storage,
      mayLose: mayLoseAnswers,
      // Reads checkin only when a view arrives; a call made while createDailyCheckin is still
      // running would meet the const before it has a value.
      onView: (view) => setShown({ api, actions: checkin.actions, view }),
      onAskedFailure: (failure) => void leaveEndedSession(failure, { overForms: true }),
      onSaved: () => void noteSaved(owner),
    });
    setShown({ api, actions: checkin.actions, view: emptyView });
    void checkin.actions.refresh();
    const timer = setInterval(() => {
      if (isAppActive()) void checkin.tick();
    }, MINUTE_MS);
    const stops = [
      subscribeAppFront(() => void checkin.actions.refresh()),
      subscribeReconnection(() => void checkin.retry()),
      subscribeSignedInAgain(() => void checkin.retry()),
      registerSignOutStep('files', checkin.forgetDay),
      () => clearInterval(timer),
      checkin.stop,
    ];
    return () => {
      for (const stop of stops) stop();
    };
  }, [owner, api, storage]);

  // The effect runs after the render, so right after a change of api the state still holds the
  // previous one's view. The comparison is by identity: an api built anew on each render would
  // restart the effect every time.
  const current = owner !== undefined && shown?.api === api ? shown : undefined;
  return useMemo(
    () => ({ ...(current?.view ?? emptyView), ...(current?.actions ?? noActions) }),
    [current],
  );
}
