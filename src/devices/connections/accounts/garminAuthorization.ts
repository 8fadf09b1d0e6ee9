import { ApiService } from '#/backend/api/apiService';
import { APP_VERSION, GARMIN_ACCOUNT_ORIGIN } from '#/backend/config';
import { DebugLogger } from '#/backend/services/logger';
import { requireUserId } from '#/backend/store/ids';
import type { Id } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { expectAddress, type PendingPage } from '#/platform/links';
import { assertGarminConnectionAllowed, throwIfGarminCancelled } from './networkCountry';

const TAG = 'GarminOAuth';

const failure = (key: TextKey, code: string) => Object.assign(new Error(t(key)), { code });

/** The page as it may be opened; undefined for any other address than that of Garmin's approval. */
function confirmationAddress(value: unknown): string | undefined {
  const address = typeof value === 'string' ? value.trim() : '';
  // biome-ignore lint/suspicious/noControlCharactersInRegex: they are what is refused
  if (/[\s\u0000-\u001f\u007f]/.test(address)) return undefined;
  // All between the slashes must be the host: a user part or another port leads elsewhere.
  const [, host, rest = ''] = /^https?:\/\/([^/?#\\]*)(\/oauthConfirm\?.*)$/i.exec(address) ?? [];
  if (host?.toLowerCase() !== GARMIN_ACCOUNT_ORIGIN.replace(/^https?:\/\//, '')) return undefined;
  return /[?&]oauth_token=[^&#]/.test(rest) ? GARMIN_ACCOUNT_ORIGIN + rest : undefined;
}

async function authorise(
  userId: number,
  page: PendingPage,
  signal: AbortSignal | undefined,
): Promise<void> {
  const about = { userId, appVersion: APP_VERSION };
  await assertGarminConnectionAllowed(signal);
  const answer = await ApiService.getGarminToken(userId).catch((error) => {
    DebugLogger.error(TAG, 'Authorization request failed', { ...about, stage: 'request' });
    throw error;
  });
  throwIfGarminCancelled(signal);
  const address = confirmationAddress(answer?.data);
  if (!address) {
    DebugLogger.error(TAG, 'Authorization URL invalid', { ...about, stage: 'response' });
    throw failure('garminConnection.invalidAuthorization', 'GARMIN_AUTH_URL_INVALID');
  }
  DebugLogger.log(TAG, 'Launching browser', about);
  try {
    await page.open(address);
  } catch {
    DebugLogger.error(TAG, 'Browser launch failed', { ...about, stage: 'browser' });
    throw failure('garminConnection.browserOpenFailed', 'GARMIN_BROWSER_OPEN_FAILED');
  }
  DebugLogger.log(TAG, 'Browser launch accepted', about);
}

interface Linking {
  done: Promise<void>;
  signal?: AbortSignal;
}

const underWay = new Map<number, Linking>();

/**
 * Leads the user to Garmin's own page, on which the account is linked. To be called at a press; who
 * asks again for the same user meanwhile gets the same attempt.
 */
export async function openGarminAuthorization(id: Id, signal?: AbortSignal): Promise<void> {
  const userId = requireUserId(id);
  throwIfGarminCancelled(signal);
  const running = underWay.get(userId);
  if (running && !running.signal?.aborted) return running.done;
  const page = expectAddress();
  const linking: Linking = {
    signal,
    done: authorise(userId, page, signal)
      .catch((error) => {
        page.close();
        throw error;
      })
      .finally(() => {
        if (underWay.get(userId) === linking) underWay.delete(userId);
      }),
  };
  underWay.set(userId, linking);
  return linking.done;
}
