import { ApiService } from '#/backend/api/apiService';
import { syncPushTokenAfterAuth } from '#/backend/services/push';
import {
  clearAuthSession,
  getStoredAuthToken,
  isUnauthorizedError,
  recoverAuthTokenAtStartup,
  revalidateAfterUnauthorized,
} from '#/backend/session/authSession';
import { GET_ME, GET_PROFILE } from '#/backend/store/actions';
import type { Dispatch } from '#/backend/store/store';
import type { Me } from '#/backend/types';
import { type Navigator, resetStack } from '#/shell/navigation/navigate';

export type BootstrapOutcome = 'authenticated' | 'anonymous' | 'cancelled';

/** An answer of the "me" call, stored or fresh. */
type MeAnswer = { data?: Me } | null | undefined;

interface Bootstrap {
  navigation: Navigator;
  dispatch: Dispatch;
  isCancelled?: () => boolean;
}

const REVALIDATE_AFTER_MS = 400;
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
const freshMe = (): Promise<MeAnswer> => ApiService.getMe({ force: true }) as Promise<MeAnswer>;

/**
 * Decides where the app starts. A user whose record is stored enters at once and the record is
 * refreshed behind; only a 401 that a second request confirms ends a session.
 */
export async function bootstrapSplashSession({
  navigation,
  dispatch,
  isCancelled = () => false,
}: Bootstrap): Promise<BootstrapOutcome> {
  const token = await recoverAuthTokenAtStartup();
  if (isCancelled()) return 'cancelled';
  if (!token) return 'anonymous';

  const stored = (await ApiService.getCachedMe()) as MeAnswer;
  if (isCancelled()) return 'cancelled';
  if (Number(stored?.data?.user?.id) > 0) {
    const roster = (await ApiService.getCachedAthletes()) as { data?: unknown } | null;
    if (isCancelled()) return 'cancelled';
    if (roster?.data) dispatch({ type: GET_PROFILE, payload: roster.data });
    enter(navigation, dispatch, stored, token);
    void refresh(navigation, dispatch, token).catch(() => undefined);
    return 'authenticated';
  }

  let answer: MeAnswer;
  try {
    answer = await freshMe();
  } catch (error) {
    if (isCancelled()) return 'cancelled';
    if (isUnauthorizedError(error)) {
      await wait(REVALIDATE_AFTER_MS);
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
  const me = answer?.data;
  if (me?.user) dispatch({ type: GET_ME, payload: me });
  if (me?.user?.is_register_completed === false) {
    // Registration was left half way: it goes on where sign-in would have sent the user.
    resetStack(navigation, 'Register', token);
  } else {
    resetStack(navigation, 'Tab');
    void syncPushTokenAfterAuth();
  }
}

async function refresh(navigation: Navigator, dispatch: Dispatch, token: string): Promise<void> {
  const sameSession = async () => (await getStoredAuthToken()) === token;
  try {
    const answer = await freshMe();
    if ((await sameSession()) && answer?.data?.user) {
      dispatch({ type: GET_ME, payload: answer.data });
    }
  } catch (error) {
    if (!isUnauthorizedError(error) || !(await sameSession())) return;
    const outcome = await revalidateAfterUnauthorized(error, freshMe);
    if (!(await sameSession())) return;
    if (outcome.kind === 'valid' && outcome.value?.data?.user) {
      dispatch({ type: GET_ME, payload: outcome.value.data });
    }
    if (outcome.kind === 'confirmed-unauthorized') {
      const reason = { source: 'cached-splash-me-401-confirmed', error: outcome.error };
      await clearAuthSession(dispatch, reason).catch(() => undefined);
      resetStack(navigation, 'loginRegister');
    }
  }
}
