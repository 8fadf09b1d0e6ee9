import { sameId } from '#/backend/store/ids';
import { useAppSelector } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { canEditEvents } from '#/workout-model/rights';
import { isAthleteUser } from '#/workout-model/role';

/** Whose calendar new entries go to: the user's own, or that of the athlete whom a coach selected. */
export const useEntryAthlete = (): Id | undefined =>
  useAppSelector(({ Me, athlete }) => {
    const user = Me?.user;
    return (isAthleteUser(user) ? user?.id : athlete?.id) ?? undefined;
  });

/** Whether the user may change what an athlete's days hold besides workouts. */
export const useMayEditEntries = (athleteId: Id | undefined): boolean =>
  useAppSelector(({ Me, header }) => {
    const athlete = header?.athletes?.find(({ id }) => sameId(id, athleteId));
    return canEditEvents(Me?.user, athlete ?? (athleteId === undefined ? null : { id: athleteId }));
  });
