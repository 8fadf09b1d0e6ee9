/*
 * Holds the steps of signing in as one state object that is replaced on every change and passed to
 * `show`. Requests go through `run`, and while one is running typing, `goTo` and `signUp` do
 * nothing, so an answer meets the state it was asked for. A login answer goes to `finish` together
 * with the number it was sent for, but only while the screen is open. The caller therefore has to
 * call `open` before `submit`.
 */
import { secondsFromNow } from '#/accounts/cooldown';
import { isCode, typedCode } from '#/accounts/entries';
import { createRequests, type RequestState } from '#/accounts/requests';
import { ApiService } from '#/backend/api/apiService';
import { forgetProofs, PROOF_LIFETIME_MS } from '#/backend/api/registrationProof';
import { isMobile } from '#/design/controls/mobileNumber';
import { t } from '#/locale/translate';
import { type Navigator, navigate } from '#/shell/navigation/navigate';
import { finishSignIn } from './finishSignIn';

type SignInStep = 'mobile' | 'password' | 'otp' | 'recovery';

export interface SignInState extends RequestState {
  step: SignInStep;
  mobile: string;
  password: string;
  code: string;
  /** The server knows no account with this number. */
  offerSignUp: boolean;
}

const RESEND_SECONDS = 60;

/**
 * What every change of step wipes. The number, `busy` and `cooldownUntil` are not in it, so they
 * survive a move such as `otp` back to `password`.
 */
const empty = { password: '', code: '', offerSignUp: false, error: '' };

export const newSignIn: SignInState = {
  ...empty,
  step: 'mobile',
  mobile: '',
  busy: false,
  cooldownUntil: 0,
};

/** The steps of signing in, without their looks. `show` is told every new state. */
export function createSignIn(
  navigation: Navigator,
  show: (state: SignInState) => void,
  finish = finishSignIn,
) {
  let state = newSignIn;
  let open = false;

  // Merges into the newest state, so a change made after a wait doesn't bring back older values.
  function change(changes: Partial<SignInState>): void {
    state = { ...state, ...changes };
    show(state);
  }

  /** What is typed while a request runs was not asked about. */
  const type = (typed: Partial<SignInState>) => {
    if (!state.busy) change({ ...typed, error: '' });
  };

  const toStep = (step: SignInStep) => change({ ...empty, step });

  // `busy` is read through a function because `state` is replaced on every change; a value passed
  // here would stay `false`.
  const run = createRequests(() => state.busy, change);

  async function checkMobile(): Promise<void> {
    const answer = await ApiService.CheckMobile({ mobile: state.mobile });
    // Anything but an exact `true`, even an answer without data, offers to sign up.
    if (answer?.data?.is_user_exists === true) toStep('password');
    else change({ offerSignUp: true, error: t('native.n2c3b0f9bb639') });
  }

  async function enter(method: 'password' | 'otp'): Promise<void> {
    // Read before the wait, so `finish` gets the same number that was sent.
    const { mobile, password, code } = state;
    const answer =
      method === 'password'
        ? await ApiService.LoginWithPassword({ mobile, password })
        : await ApiService.LoginOTP({ mobile, otp: code });
    // `open` is read after the answer has come, since the screen may have gone in the meantime.
    if (open) await finish(answer, { navigation, mobile, method });
  }

  return {
    /** To be called when the screen appears; the answer, when it goes. */
    open(): () => void {
      open = true;
      // Whoever confirmed a number and never registered it comes back here, if anywhere.
      void forgetProofs(PROOF_LIFETIME_MS);
      return () => {
        open = false;
      };
    },
    typeMobile: (mobile: string) => type({ mobile, offerSignUp: false }),
    typePassword: (password: string) => type({ password }),
    typeCode: (text: string) => type({ code: typedCode(text) }),

    async submit(): Promise<void> {
      // In the `recovery` step none of the branches applies and submitting does nothing.
      const { step, mobile, password, code } = state;
      if (step === 'mobile') {
        if (!isMobile(mobile)) change({ error: t('native.na9a7c9bab20f') });
        else await run(checkMobile);
      } else if (step === 'password') {
        // Trimmed for this check only; the password is sent as typed.
        if (!password.trim()) change({ error: t('native.nd8b068b41824') });
        else await run(() => enter('password'));
      } else if (step === 'otp') {
        if (!isCode(code)) change({ error: t('authSms.codeRequired') });
        else await run(() => enter('otp'));
      }
    },

    async sendCode(): Promise<void> {
      // Comes before `run`, so a tap during the cooldown leaves the state untouched. At the very
      // millisecond of `cooldownUntil` sending is allowed again.
      if (Date.now() < state.cooldownUntil) return;
      await run(async () => {
        await ApiService.SendOtp({ mobile: state.mobile });
        // Reached only when `SendOtp` succeeds; after a failure the step stays and this minute
        // doesn't start.
        change({ ...empty, step: 'otp', cooldownUntil: secondsFromNow(RESEND_SECONDS) });
      });
    },

    goTo(step: SignInStep): void {
      if (!state.busy) toStep(step);
    },
    signUp(): void {
      const { busy, mobile, offerSignUp } = state;
      if (!busy) navigate(navigation, 'Register', { mobile, isNew: offerSignUp });
    },
    /** Whoever comes back from signing up has typed the number already. */
    takeNumber(mobile: string, hasAccount: boolean): void {
      // The number is kept even when it is incomplete, so the user can go on editing it.
      change({ ...empty, mobile, step: hasAccount && isMobile(mobile) ? 'password' : 'mobile' });
    },

    /** The recovery form's requests count as this screen's own. */
    setBusy: (busy: boolean) => change({ busy }),
    leaveRecovery: () => toStep(isMobile(state.mobile) ? 'password' : 'mobile'),
    completeRecovery: (mobile: string) => change({ ...empty, step: 'password', mobile }),
  };
}
