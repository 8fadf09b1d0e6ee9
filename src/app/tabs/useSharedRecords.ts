import { useEffect } from 'react';
import { getMe } from '#/backend/store/loaders';
import { dispatch, getState, useAppSelector } from '#/backend/store/store';
import { after } from '#/platform/after';
import { addAthlete } from '#/shell/chrome/addAthlete';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useAppReturn } from '#/shell/requests/useSignals';
import { isAthleteUser } from '#/workout-model/role';

const FIRST_PAUSE_MS = 4_000;
const LONGEST_PAUSE_MS = 60_000;

/** Reads the roster until it is there, ever more rarely. The answer ends that. */
function readRoster(): () => void {
  let ended = false;
  let stop = () => {};
  const read = async (pause: number) => {
    await addAthlete(dispatch);
    if (ended || getState().header?.athletes) return;
    stop = after(pause, () => void read(Math.min(2 * pause, LONGEST_PAUSE_MS)));
  };
  void read(FIRST_PAUSE_MS);
  return () => {
    ended = true;
    stop();
  };
}

/**
 * Sees to it that the store has what every screen goes by: the signed-in user, and the athletes of
 * everyone who isn't one, without whom most of the app is locked. What a bad line kept away is asked
 * for again when the app or the network is back, and so is an athlete's record: a coach may have
 * accepted or left meanwhile. The home of a coach reads it by itself.
 */
export function useSharedRecords(): void {
  const seesAthletes = useAppSelector(({ Me }) => Boolean(Me?.user) && !isAthleteUser(Me?.user));
  useEffect(() => (seesAthletes ? readRoster() : undefined), [seesAthletes]);
  useAppReturn(() => {
    const { Me, header } = getState();
    if (!Me?.user || isAthleteUser(Me.user)) {
      getMe(dispatch, false, { force: true }).catch(leaveEndedSession);
    } else if (seesAthletes && !header?.athletes) void addAthlete(dispatch);
  });
}
