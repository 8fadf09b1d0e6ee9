import { useAppSelector } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { isAthleteUser } from '#/workout-model/role';

/** Whose calendar new entries go to: the user's own, or that of the athlete whom a coach selected. */
export const useEntryAthlete = (): Id | undefined =>
  useAppSelector(({ Me, athlete }) => {
    const user = Me?.user;
    return (isAthleteUser(user) ? user?.id : athlete?.id) ?? undefined;
  });
