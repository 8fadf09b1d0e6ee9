import { useEffect } from 'react';
import { getMe } from '#/backend/store/loaders';
import { dispatch, getState, useAppSelector } from '#/backend/store/store';
import { addAthlete } from '#/shell/chrome/addAthlete';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useAppReturn } from '#/shell/requests/useSignals';
import { isAthleteUser } from '#/workout-model/role';

/**
 * Sees to it that the store has what every screen goes by: the signed-in user, and the athletes of
 * everyone who isn't one. What a bad line kept away is asked for again when the app or the network
 * is back.
 */
export function useSharedRecords(): void {
  const seesAthletes = useAppSelector(({ Me }) => Boolean(Me?.user) && !isAthleteUser(Me?.user));
  useEffect(() => {
    if (seesAthletes) void addAthlete(dispatch);
  }, [seesAthletes]);
  useAppReturn(() => {
    const { Me, header } = getState();
    if (!Me?.user) getMe(dispatch).catch(leaveEndedSession);
    else if (seesAthletes && !header?.athletes) void addAthlete(dispatch);
  });
}
