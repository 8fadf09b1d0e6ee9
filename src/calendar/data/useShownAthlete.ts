import { useCallback, useEffect, useState } from 'react';
import { isCancelledRead } from '#/backend/http/readCache';
import { GET_ATHLETE } from '#/backend/store/actions';
import { sameId, validUserId } from '#/backend/store/ids';
import { getAthletes, getMe, getNotification } from '#/backend/store/loaders';
import { dispatch, useAppSelector } from '#/backend/store/store';
import { useLocale } from '#/locale/useLocale';
import { pickDefaultAthlete } from '#/shell/chrome/coachRoster';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { isCoachUser } from '#/workout-model/role';

/**
 * Whose days are shown: the user's own, or those of the athlete whom a coach selected. For a coach
 * who selected nobody that becomes the athlete who trained last.
 */
export function useShownAthlete() {
  const { locale } = useLocale();
  const user = useAppSelector(({ Me }) => Me?.user);
  const selected = useAppSelector(({ athlete }) => athlete);
  const roster = useAppSelector(({ header }) => header?.athletes);
  const { error, attempt } = useAttempt();

  const userId = user?.id;
  const isCoach = isCoachUser(user);
  const isChosen = validUserId(selected?.id) && (isCoach || sameId(selected?.id, userId));
  const choice = isChosen ? null : isCoach ? pickDefaultAthlete(roster) : user;
  const needsRoster = isCoach && !isChosen && !Array.isArray(roster);
  const shownId = isCoach ? selected?.id : userId;

  useEffect(() => {
    if (choice) dispatch({ type: GET_ATHLETE, payload: choice });
  }, [choice]);

  useEffect(() => {
    if (needsRoster) void attempt(getAthletes(dispatch, true));
  }, [needsRoster, attempt]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the server answers in the language
  useEffect(() => {
    void attempt(getMe(dispatch, true));
    if (userId !== undefined) void getNotification(dispatch, isCoach, 1, true);
  }, [userId, isCoach, locale, attempt]);

  return {
    userId,
    athleteId: validUserId(shownId) ? Number(shownId) : undefined,
    /** A coach without athletes has no days to see. */
    isAlone: isCoach && !isChosen && roster?.length === 0,
    /** Why it isn't known who is shown. */
    error,
    /** Asks once more for those who aren't known. */
    retry: () =>
      attempt(userId === undefined ? getMe(dispatch, true) : getAthletes(dispatch, true)),
  };
}

/** The failure of the last attempt, unless it ended the session. */
function useAttempt() {
  const [error, setError] = useState<unknown>();
  const attempt = useCallback(async (work: Promise<unknown>) => {
    try {
      await work;
      setError(undefined);
    } catch (failure) {
      if (!isCancelledRead(failure) && !(await leaveEndedSession(failure))) setError(failure);
    }
  }, []);
  return { error, attempt };
}
