import { sameId } from '#/backend/store/ids';
import type { Athlete, Id, User } from '#/backend/types';
import { positiveNumber } from './numbers';
import { userRole } from './role';

type Recorder = User | null | undefined;

/** Whether the user may record workouts at all. */
export function canRecordWorkout(user: Recorder): boolean {
  if (positiveNumber(user?.id) === null) return false;
  const role = userRole(user);
  return user?.is_admin === true || role === 'athlete' || role === 'coach';
}

export function canRecordForAthlete(user: Recorder, athlete: Athlete | null | undefined): boolean {
  if (!canRecordWorkout(user) || positiveNumber(athlete?.id) === null) return false;
  if (sameId(user?.id, athlete?.id) || user?.is_admin === true) return true;
  if (userRole(user) !== 'coach') return false;
  if (athlete?.coaching_relationship !== 'assistant') return true;
  const permissions = athlete.assistant_permissions;
  return permissions?.view === true && permissions.edit_workouts === true;
}

/** The athletes that the user may record for, the user first. */
export function recordingAthletes(
  user: Recorder,
  roster?: readonly Athlete[] | null,
): (Athlete | User)[] {
  if (!user || !canRecordWorkout(user)) return [];
  const own = roster?.find((athlete) => sameId(athlete.id, user.id)) ?? user;
  const others = roster?.filter((athlete) => !sameId(athlete.id, user.id)) ?? [];
  return [own, ...others].filter((athlete) => canRecordForAthlete(user, athlete));
}

/**
 * Whom a recording belongs to: the athlete of the explicit id or nobody; without one the default
 * athlete, or else the user.
 */
export function recordingOwner(
  user: Recorder,
  roster?: readonly Athlete[] | null,
  defaultId?: Id | null,
  explicitId?: Id | null,
): Athlete | User | undefined {
  const athletes = recordingAthletes(user, roster);
  const explicit = explicitId !== undefined && explicitId !== null;
  const found = athletes.find(({ id }) => sameId(id, explicit ? explicitId : defaultId));
  return found ?? (explicit ? undefined : athletes.find(({ id }) => sameId(id, user?.id)));
}
