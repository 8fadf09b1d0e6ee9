import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { secondsFromNow } from './cooldown';
import { authErrorMessage, retryAfterSeconds } from './failures';

/** What a form shows of its requests. */
export interface RequestState {
  busy: boolean;
  error: string;
  /** Epoch milliseconds before which no further code is sent. */
  cooldownUntil: number;
}

/**
 * Runs a form's requests one at a time: what is pressed meanwhile is dropped. The answer is true when
 * the request succeeded; otherwise the form says why.
 */
export const createRequests =
  (isBusy: () => boolean, change: (changes: Partial<RequestState>) => void) =>
  async (
    request: () => Promise<void>,
    fallback: TextKey = 'native.na0231ce698b0',
  ): Promise<boolean> => {
    if (isBusy()) return false;
    change({ busy: true, error: '' });
    try {
      await request();
      return true;
    } catch (error) {
      const wait = retryAfterSeconds(error);
      change({
        error: authErrorMessage(error, t(fallback)),
        ...(wait && { cooldownUntil: secondsFromNow(wait) }),
      });
      return false;
    } finally {
      change({ busy: false });
    }
  };
