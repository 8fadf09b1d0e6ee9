import { sameId } from '#/backend/store/ids';
import { getState } from '#/backend/store/store';
import type { Athlete, Id, User } from '#/backend/types';
import { positiveNumber } from './numbers';
import { canEditWorkouts } from './rights';
import { isAthleteUser, isCoachUser } from './role';

type Recorder = User | null | undefined;

/** Whether the user may record workouts at all. */
export const canRecordWorkout = (user: Recorder): boolean =>
  positiveNumber(user?.id) !== null &&
  (user?.is_admin === true || isAthleteUser(user) || isCoachUser(user));

export const canRecordForAthlete = (user: Recorder, athlete: Athlete | null | undefined): boolean =>
  canRecordWorkout(user) && canEditWorkouts(user, athlete);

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

/** The ids of all for whom whoever is signed in may record. */
export function athletesToRecordFor(): ReadonlySet<number> {
  const { Me, header } = getState();
  return new Set(recordingAthletes(Me?.user, header?.athletes).map(({ id }) => Number(id)));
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
