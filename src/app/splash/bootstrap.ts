import { ApiService } from '#/backend/api/apiService';
import { isDenied } from '#/backend/api/readers';
import { syncPushTokenAfterAuth } from '#/backend/services/push';
import {
  clearAuthSession,
  isUnauthorizedError,
  recoverAuthTokenAtStartup,
  revalidateAfterUnauthorized,
} from '#/backend/session/authSession';
import { getMe, keepMe, keepRoster } from '#/backend/store/loaders';
import type { Dispatch } from '#/backend/store/store';
import type { Answer, Me } from '#/backend/types';
import { after } from '#/platform/after';
import { sleep } from '#/platform/sleep';
import { type Navigator, resetStack } from '#/shell/navigation/navigate';
import { leaveEndedSession } from '#/shell/requests/endedSession';

export type BootstrapOutcome = 'authenticated' | 'anonymous' | 'cancelled';

type MeAnswer = Answer<Me> | null | undefined;

interface Bootstrap {
  navigation: Navigator;
  dispatch: Dispatch;
  isCancelled?: () => boolean;
  /** Told when the phone's storage keeps the start waiting for long, and when it has answered after all. */
  onSilence?: (isSilent: boolean) => void;
}

const LONGEST_SILENCE_MS = 10_000;
const REVALIDATE_AFTER_MS = 400;
const freshMe = (): Promise<MeAnswer> => ApiService.getMe({ force: true });

/**
 * Decides where the app starts. A user whose record is stored enters at once and the record is
 * refreshed behind; only a 401 that a second request confirms ends a session.
 */
export async function bootstrapSplashSession({
  navigation,
  dispatch,
  isCancelled = () => false,
  onSilence = () => undefined,
}: Bootstrap): Promise<BootstrapOutcome> {
  const stopWaiting = after(LONGEST_SILENCE_MS, () => onSilence(true));
  const token = await recoverAuthTokenAtStartup().finally(stopWaiting);
  onSilence(false);
  if (isCancelled()) return 'cancelled';
  if (!token) return 'anonymous';

  const stored = await ApiService.getCachedMe();
  if (isCancelled()) return 'cancelled';
  if (Number(stored?.data?.user?.id) > 0) {
    const roster = await ApiService.getCachedAthletes();
    if (isCancelled()) return 'cancelled';
    keepRoster(dispatch, roster);
    enter(navigation, dispatch, stored, token);
    getMe(dispatch, false, { force: true }).catch((failure) =>
      leaveEndedSession(failure, { source: 'cached-splash-me-401-confirmed' }),
    );
    return 'authenticated';
  }

  let answer: MeAnswer;
  try {
    answer = await freshMe();
  } catch (error) {
    if (isCancelled()) return 'cancelled';
    if (isUnauthorizedError(error)) {
      await sleep(REVALIDATE_AFTER_MS);
      const outcome = await revalidateAfterUnauthorized(error, freshMe);
      if (isCancelled()) return 'cancelled';
      if (outcome.kind === 'confirmed-unauthorized') {
        const reason = { source: 'splash-me-401-confirmed', error: outcome.error };
        // A session that can't be removed completely is still over.
        await clearAuthSession(dispatch, reason).catch(() => undefined);
        return 'anonymous';
      }
      if (outcome.kind === 'valid') answer = outcome.value;
    }
  }
  if (isCancelled()) return 'cancelled';
  enter(navigation, dispatch, answer, token);
  return 'authenticated';
}

function enter(navigation: Navigator, dispatch: Dispatch, answer: MeAnswer, token: string): void {
  const me = keepMe(dispatch, answer);
  if (isDenied(me?.user?.is_register_completed)) {
    // Registration was left half way: it goes on where sign-in would have sent the user.
    void resetStack(navigation, 'Register', token);
  } else {
    void resetStack(navigation, 'Tab');
    void syncPushTokenAfterAuth();
  }
}
