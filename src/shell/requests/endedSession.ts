import { isRecordingUnderWay, isRestartHeld } from '#/backend/services/restartHolds';
import {
  captureAuthSessionScope,
  clearAuthSession,
  isUnauthorizedError,
  revalidateAfterUnauthorized,
} from '#/backend/session/authSession';
import { registerSignOutStep } from '#/backend/session/signOutSteps';
import { createHeld } from '#/backend/store/held';
import { getMe } from '#/backend/store/loaders';
import { dispatch } from '#/backend/store/store';
import { removeScreens } from '#/design/sheets/openModals';
import { resetStack } from '../navigation/navigate';
import { areTabsOpen, navigationRef } from '../navigation/navigationRef';

interface EndedSessionOptions {
  /** Where it was noticed, for the log. */
  source?: string;
  /** The user asked for what failed, and hears of the end of the session also over an open form. */
  overForms?: boolean;
}

/** Whether the user is asked to sign in again in front of the screens, which stay as they are. */
export const signInAsked = createHeld(false);
registerSignOutStep('store', () => signInAsked.set(false));

let asking: Promise<unknown> | undefined;

/** What a second request says of the session; those who fail together share it. */
async function confirmedFailure(failure: unknown): Promise<unknown> {
  const retry = () => getMe(dispatch, true, { force: true });
  const outcome = await revalidateAfterUnauthorized(failure, retry);
  return outcome.kind === 'confirmed-unauthorized' ? outcome.error : undefined;
}

/**
 * For every caller whose request failed. When the server has ended the session, and a second request
 * confirms it, the user is led to sign-in and the answer is true. Unsaved input and a running
 * recording are left alone: the next failure asks again. Where that input can't be saved any more, the
 * user signs in over it.
 */
export async function leaveEndedSession(
  failure: unknown,
  { source = 'request-401-confirmed', overForms = false }: EndedSessionOptions = {},
): Promise<boolean> {
  if (!isUnauthorizedError(failure)) return false;
  const isSameSession = captureAuthSessionScope();
  asking ??= confirmedFailure(failure).finally(() => {
    asking = undefined;
  });
  const error = await asking;
  if (!isSameSession()) return true;
  if (!error || isRecordingUnderWay()) return false;
  const isHeld = isRestartHeld();
  if (isHeld && !overForms) return false;
  if (isHeld && areTabsOpen()) {
    signInAsked.set(true);
    return false;
  }
  // What screens draw of the user goes with him, and may be what a modal stands in.
  await removeScreens(async () => {
    // Somebody else has noticed as well.
    if (!isSameSession()) return;
    // A session that can't be removed completely is still over.
    await clearAuthSession(dispatch, { source, error }).catch(() => undefined);
    await resetStack(navigationRef, 'loginRegister');
  });
  return true;
}
