import { DebugLogger } from '#/backend/services/logger';
import { isValidToken, persistAuthToken } from '#/backend/session/authSession';
import { t } from '#/locale/translate';

/** The phone's storage of secrets takes nothing, which a restart of the phone mends at times. */
export class UnkeptSession extends Error {}

/** Keeps a new session on the phone; its failures have words for people. */
export async function keepSession(token: unknown, options?: { sameUser?: boolean }): Promise<void> {
  try {
    await persistAuthToken(token, options);
  } catch (error) {
    if (!isValidToken(token)) throw error;
    DebugLogger.exception('AuthSession', error, { operation: 'keep-session' });
    throw new UnkeptSession(t('auth.notKept'));
  }
}
