import { sameId } from '#/backend/store/ids';
import type { AssistantPermissions, Athlete, User } from '#/backend/types';
import { positiveNumber } from './numbers';
import { isCoachUser } from './role';

type MaybeUser = User | null | undefined;
/** The roster's record: the one of the selected athlete may hold nothing but the id. */
type MaybeAthlete =
  Pick<Athlete, 'id' | 'coaching_relationship' | 'assistant_permissions'> | null | undefined;

/**
 * Whether the user may change something of the athlete's. Everyone may with their own, an
 * administrator and the athlete's coach with all; an assistant coach needs the coach's leave.
 */
const allowed =
  (permission: keyof AssistantPermissions) =>
  (user: MaybeUser, athlete: MaybeAthlete): boolean => {
    if (positiveNumber(user?.id) === null || positiveNumber(athlete?.id) === null) return false;
    if (sameId(user?.id, athlete?.id) || user?.is_admin === true) return true;
    if (!isCoachUser(user)) return false;
    if (athlete?.coaching_relationship !== 'assistant') return true;
    const permissions = athlete.assistant_permissions;
    return permissions?.view === true && permissions[permission] === true;
  };

// Comments need no right: anybody may delete one, as far as the server lets them.
export const canEditWorkouts = allowed('edit_workouts');
export const canEditEvents = allowed('edit_events');
