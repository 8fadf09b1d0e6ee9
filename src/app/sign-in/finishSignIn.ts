import { keepSession } from '#/accounts/keepSession';
import { keepSignedIn } from '#/backend/api/accountCalls';
import { forgetProofs } from '#/backend/api/registrationProof';
import { identifyAnalyticsUser, trackEvent } from '#/backend/services/analytics';
import { noteSignedInAgain } from '#/backend/services/appReturn';
import { syncPushTokenAfterAuth } from '#/backend/services/push';
import { clearAuthSession } from '#/backend/session/authSession';
import { GET_ME } from '#/backend/store/actions';
import { sameId } from '#/backend/store/ids';
import { dispatch, getState } from '#/backend/store/store';
import type { Answer, SignInPayload } from '#/backend/types';
import { localMobile } from '#/design/controls/mobileNumber';
import { type Navigator, navigate, resetStack } from '#/shell/navigation/navigate';
import { signInAsked } from '#/shell/requests/endedSession';
import { isMarked } from '#/workout-model/numbers';

type Method = 'password' | 'otp';

interface SignIn {
  navigation: Navigator;
  /** The number as it was entered. */
  mobile: string;
  method: Method;
  /** Leaves the token of an unfinished account to the registration. */
  leaveUnfinished?: boolean;
}

async function beginSession(
  { token, data: me }: SignInPayload,
  method: Method,
  sameUser = false,
): Promise<void> {
  await keepSession(token, { sameUser });
  void forgetProofs();
  identifyAnalyticsUser(me?.user);
  trackEvent('login_completed', { method });
  // Asks for a permission and retries for long: nobody waits for it.
  void syncPushTokenAfterAuth();
  if (!me?.user) return;
  // How far a registration has got is the server's to say at each start.
  if (isMarked(me.user.is_register_completed)) await keepSignedIn(me).catch(() => undefined);
  dispatch({ type: GET_ME, payload: me });
}

/** Leads whoever the server let in to the tabs, or to what is left of the registration. */
export async function finishSignIn(
  answer: Answer<SignInPayload> | undefined,
  { navigation, mobile, method, leaveUnfinished = false }: SignIn,
): Promise<void> {
  const payload = answer?.data ?? {};
  const { registration_required, mobile: known, token, data: me } = payload;
  if (registration_required === true) {
    return navigate(navigation, 'Register', {
      mobile: localMobile(known) ?? mobile,
      isNew: true,
    });
  }
  const finished = isMarked(me?.user?.is_register_completed);
  if (finished || !leaveUnfinished) await beginSession(payload, method);
  if (finished) void resetStack(navigation, 'Tab');
  else navigate(navigation, 'Register', { data: token, mobile });
}

/**
 * After a session has ended under open screens: the same user goes on in them. Anybody else begins
 * without them, and without all that the one before has left.
 */
export async function finishSignInAgain(
  answer: Answer<SignInPayload> | undefined,
  signIn: SignIn,
): Promise<void> {
  if (sameId(answer?.data?.data?.user?.id, getState().Me?.user?.id)) {
    await beginSession(answer?.data ?? {}, signIn.method, true);
    signInAsked.set(false);
    noteSignedInAgain();
    return;
  }
  await clearAuthSession(dispatch, { source: 'another-user-after-401', error: undefined });
  await resetStack(signIn.navigation, 'loginRegister');
  await finishSignIn(answer, signIn);
}
