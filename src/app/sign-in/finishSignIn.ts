import { forgetProofs } from '#/backend/api/registrationProof';
import { identifyAnalyticsUser, trackEvent } from '#/backend/services/analytics';
import { syncPushTokenAfterAuth } from '#/backend/services/push';
import { persistAuthToken } from '#/backend/session/authSession';
import { GET_ME } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import type { Answer, SignInPayload } from '#/backend/types';
import { localMobile } from '#/design/controls/mobileNumber';
import { type Navigator, navigate, resetStack } from '#/shell/navigation/navigate';

interface SignIn {
  navigation: Navigator;
  /** The number as it was entered. */
  mobile: string;
  method: 'password' | 'otp';
  /** Leaves the token of an unfinished account to the registration. */
  leaveUnfinished?: boolean;
}

/** Leads whoever the server let in to the tabs, or to what is left of the registration. */
export async function finishSignIn(
  answer: Answer<SignInPayload> | undefined,
  { navigation, mobile, method, leaveUnfinished = false }: SignIn,
): Promise<void> {
  const { registration_required, mobile: known, token, data: me } = answer?.data ?? {};
  if (registration_required === true) {
    return navigate(navigation, 'Register', {
      mobile: localMobile(known) ?? mobile,
      isNew: true,
    });
  }
  const user = me?.user;
  const finished = user?.is_register_completed === true;
  if (finished || !leaveUnfinished) {
    await persistAuthToken(token);
    void forgetProofs();
    identifyAnalyticsUser(user);
    trackEvent('login_completed', { method });
    // Asks for a permission and retries for long: nobody waits for it.
    void syncPushTokenAfterAuth();
    if (user) dispatch({ type: GET_ME, payload: me });
  }
  if (finished) resetStack(navigation, 'Tab');
  else navigate(navigation, 'Register', { data: token, mobile });
}
