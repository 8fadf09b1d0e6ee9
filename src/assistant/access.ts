import type { User } from '#/backend/types';
import { isCoachUser } from '#/workout-model/role';

/** The coaches whom this build shows the assistant to, by their ids. */
const assistantUsers = new Set((process.env.EXPO_PUBLIC_ASSISTANT_USERS ?? '').split(','));

/** Who may ask the assistant, as far as the app knows; the server has the last word. */
export const canUseCoachAssistant = (user: User | null | undefined): boolean =>
  isCoachUser(user) && assistantUsers.has(String(user?.id));
