import type { User } from '#/backend/types';

/** Whether a user's calls about races go the athletes' way. */
export function usesAthleteEvents(user: User | null | undefined): boolean {
  if (user?.is_coach === false) return true;
  const role = typeof user?.role === 'string' ? user.role : user?.role?.name;
  return role === 'athlete' || user?.price?.role?.name === 'athlete';
}
