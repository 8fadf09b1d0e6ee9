/*
 * Finds a user's role by name or by id, as either may be absent.
 */
import type { User } from '#/backend/types';
import { serverNumber } from './numbers';

type MaybeUser = Pick<User, 'role' | 'role_id' | 'price'> | null | undefined;

/** The user's role name ("athlete", "coach" …), wherever the answer carries it. */
export function userRole(user: MaybeUser): string | undefined {
  const role = user?.role;
  // The price's role goes first, and an empty name falls through to the next source.
  return user?.price?.role?.name || (typeof role === 'string' ? role : role?.name) || undefined;
}

const COACH_ROLE_ID = 2;

/**
 * Name or id is enough, so a number sent as text works too.
 */
export const isCoachUser = (user: MaybeUser): boolean =>
  userRole(user) === 'coach' || serverNumber(user?.role_id) === COACH_ROLE_ID;

const ATHLETE_ROLE_ID = 3;

export const isAthleteUser = (user: MaybeUser): boolean =>
  userRole(user) === 'athlete' || serverNumber(user?.role_id) === ATHLETE_ROLE_ID;
