import { secondsFromNow } from '#/accounts/cooldown';
import { isCode, SHORTEST_PASSWORD, typedCode } from '#/accounts/entries';
import { retryAfterSeconds, wasNeverSent } from '#/accounts/failures';
import { ApiService } from '#/backend/api/apiService';
import type { FailedResponse } from '#/backend/http/errors';
import { isMobile } from '#/design/controls/mobileNumber';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';

export interface RecoveryState {
  /** "uncertain": no answer said whether the password was changed. */
  phase: 'mobile' | 'reset' | 'done' | 'uncertain';
  mobile: string;
  code: string;
  newPassword: string;
  confirmation: string;
  loading: boolean;
  error: string;
  /** Epoch milliseconds before which no further code can be asked for. */
  cooldownUntil: number;
}

type Request = 'send' | 'reset';

const USUAL_WAIT_SECONDS = 60;

const noSecrets = { code: '', newPassword: '', confirmation: '' };

export const newRecovery = (mobile: string): RecoveryState => ({
  ...noSecrets,
  phase: 'mobile',
  mobile,
  loading: false,
  error: '',
  cooldownUntil: 0,
});

/** What a failed request changes. Server texts are never shown here. */
function afterFailure(error: unknown, request: Request): Partial<RecoveryState> {
  const { status, data } = (error as { response?: FailedResponse } | null)?.response ?? {};
  if (status === 429) {
    const wait = retryAfterSeconds(error) ?? USUAL_WAIT_SECONDS;
    return { error: t('authSms.rateLimited'), cooldownUntil: secondsFromNow(wait) };
  }
  if (request === 'reset') {
    if ((status === undefined || status >= 500) && !wasNeverSent(error)) {
      return { ...noSecrets, phase: 'uncertain', cooldownUntil: 0 };
    }
    const { errors } = (data ?? {}) as { errors?: { password?: unknown } };
    if (status === 422 && errors?.password) return { error: t('passwordRecovery.passwordHint') };
    if (status === 422 || status === 401) return { error: t('authSms.codeInvalid') };
  }
  const unknownNumber = request === 'send' && status === 422;
  return { error: t(unknownNumber ? 'native.n2c3b0f9bb639' : 'native.na0231ce698b0') };
}

/** The steps to a new password, without their looks. */
export function createRecovery(
  initialMobile: string,
  show: (state: RecoveryState) => void,
  onBusyChange: (busy: boolean) => void,
) {
  let state = newRecovery(initialMobile);

  function change(changes: Partial<RecoveryState>): void {
    state = { ...state, ...changes };
    show(state);
  }

  async function run(request: Request, work: () => Promise<void>): Promise<void> {
    if (state.loading) return;
    change({ loading: true, error: '' });
    onBusyChange(true);
    try {
      await work();
    } catch (error) {
      change(afterFailure(error, request));
    } finally {
      change({ loading: false });
      onBusyChange(false);
    }
  }

  function refusal(): TextKey | undefined {
    const { code, newPassword, confirmation } = state;
    if (!isCode(code)) return 'authSms.codeRequired';
    if (newPassword.length < SHORTEST_PASSWORD) return 'passwordRecovery.passwordHint';
    return confirmation === newPassword ? undefined : 'passwordRecovery.mismatch';
  }

  return {
    typeMobile: (mobile: string) => change({ mobile, error: '' }),
    typeCode: (text: string) => change({ code: typedCode(text), error: '' }),
    typePassword: (newPassword: string) => change({ newPassword, error: '' }),
    typeConfirmation: (confirmation: string) => change({ confirmation, error: '' }),

    async sendCode(): Promise<void> {
      const { mobile, loading, cooldownUntil } = state;
      if (loading || Date.now() < cooldownUntil) return;
      if (!isMobile(mobile)) return change({ error: t('native.na9a7c9bab20f') });
      await run('send', async () => {
        const { resendAfter } = await ApiService.RequestPasswordReset(mobile);
        change({ ...noSecrets, phase: 'reset', cooldownUntil: secondsFromNow(resendAfter) });
      });
    },

    async save(): Promise<void> {
      const refused = refusal();
      if (refused) return change({ error: t(refused) });
      const { mobile, code, newPassword } = state;
      await run('reset', async () => {
        await ApiService.ResetPassword(mobile, code, newPassword);
        change({ ...noSecrets, phase: 'done', cooldownUntil: 0 });
      });
    },

    /** Back to the number, to correct it or to ask for a new code. */
    restart: () => change({ ...noSecrets, phase: 'mobile', error: '' }),
  };
}
