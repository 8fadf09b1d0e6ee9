import { secondsFromNow } from '#/accounts/cooldown';
import { isCode, typedCode } from '#/accounts/entries';
import { authErrorMessage } from '#/accounts/failures';
import { UnkeptSession } from '#/accounts/keepSession';
import { ApiService } from '#/backend/api/apiService';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import type { Navigator } from '#/shell/navigation/navigate';
import { finishSignIn } from './finishSignIn';

export interface OtpState {
  code: string;
  error: string;
  /** What the overlay waits for; closing the overlay ends neither. */
  loading: boolean;
  resending: boolean;
  /** Epoch milliseconds before which no further code is sent. */
  cooldownUntil: number;
}

const RESEND_SECONDS = 120;

export const newOtp: OtpState = {
  code: '',
  error: '',
  loading: false,
  resending: false,
  cooldownUntil: 0,
};

/** Signs in with the code that was sent to a number. */
export function createOtp(navigation: Navigator, show: (state: OtpState) => void) {
  let state = newOtp;
  let open = false;
  let inFlight = false;

  function change(changes: Partial<OtpState>): void {
    state = { ...state, ...changes };
    show(state);
  }

  async function run(
    flag: 'loading' | 'resending',
    work: () => Promise<void>,
    messageOf: (error: unknown) => string,
  ): Promise<void> {
    if (inFlight) return;
    inFlight = true;
    change({ [flag]: true, error: '' });
    try {
      await work();
    } catch (error) {
      change({ error: messageOf(error) });
    } finally {
      inFlight = false;
      change({ [flag]: false });
    }
  }

  return {
    open(): () => void {
      open = true;
      return () => {
        open = false;
      };
    },

    /** The fourth digit sends the code. */
    async type(text: string, mobile: string): Promise<void> {
      const otp = typedCode(text);
      const changed = otp !== state.code;
      change({ code: otp, error: '' });
      if (!changed || !isCode(otp)) return;
      await run(
        'loading',
        async () => {
          const answer = await ApiService.LoginOTP({ mobile, otp });
          if (!open) return;
          await finishSignIn(answer, { navigation, mobile, method: 'otp', leaveUnfinished: true });
        },
        (error) => {
          if (error instanceof UnkeptSession) return error.message;
          // Only what the server said: the phone's own words explain nothing about the code.
          const { response } = (error ?? {}) as { response?: unknown };
          return authErrorMessage({ response }, t('auditFixes.otpFailed'));
        },
      );
    },

    async resend(mobile: string): Promise<void> {
      if (Date.now() < state.cooldownUntil) return;
      await run(
        'resending',
        async () => {
          await ApiService.SendOtp({ mobile });
          if (!open) return;
          change({ code: '', cooldownUntil: secondsFromNow(RESEND_SECONDS) });
          Toaster({
            type: 'success',
            text1: t('native.n44cf59d08f6f'),
            text2: t('native.n700643971d1f'),
          });
        },
        () => t('auditFixes.resendFailed'),
      );
    },

    hideOverlay: () => change({ loading: false, resending: false }),
  };
}
