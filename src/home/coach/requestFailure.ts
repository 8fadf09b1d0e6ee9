import { mayBeStored } from '#/backend/http/errors';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { reportFailure } from '#/shell/requests/reportFailure';
import type { AnswerChecks } from '#/shell/requests/requestGuard';

/**
 * Says why a request to a coach or an athlete failed. Nobody can look up whom they have asked: where
 * it may have been sent all the same, the user hears so.
 */
export function reportRequestFailure(
  failure: unknown,
  answer: AnswerChecks,
  title: TextKey = 'native.n28954419dfe6',
): Promise<void> {
  return mayBeStored(failure)
    ? reportFailure(new Error(t('coachingRequest.uncertain')), answer, {
        title: 'native.n28954419dfe6',
      })
    : reportFailure(failure, answer, { title, fallback: t('native.nc8fdd1291c2e') });
}
