import { sameId, validUserId } from '#/backend/store/ids';
import type { RootState } from '#/backend/store/store';
import type { User } from '#/backend/types';
import { isCoachUser } from '#/workout-model/role';

type MaybeUser = User | null | undefined;

/** The charts tab is for administrators. */
export const canAccessCharts = (user: MaybeUser): boolean =>
  validUserId(user?.id) && user?.is_admin === true;

/** A coach without athletes has nothing to see in most of the app. */
export const isCoachLocked = (isCoach: boolean, roster: unknown): boolean =>
  isCoach && !(Array.isArray(roster) && roster.length > 0);

/** Who checks in daily: the signed-in user, but a coach only while he has chosen himself. */
export function checkinOwnerOf({ Me, athlete }: RootState): number | undefined {
  const id = Me?.user?.id;
  const isHimself = !isCoachUser(Me?.user) || sameId(athlete?.id, id);
  return isHimself && validUserId(id) ? Number(id) : undefined;
}

const fullHeightRoutes = new Set(['workoutForm', 'recordWorkout']);

/** The tab bar hides only on the screens that need its room, whoever asked last. */
export const isTabBarHidden = (asked: boolean, route: string | undefined): boolean =>
  asked && route !== undefined && fullHeightRoutes.has(route);
