import { explainFailure } from '#/backend/http/requestHandler';
import { isUnauthorizedError } from '#/backend/session/authSession';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { Toaster } from '../chrome/Toaster';
import { leaveEndedSession, signInAsked } from './endedSession';
import type { AnswerChecks } from './requestGuard';

interface FailureWords {
  /** The key of the message's title, which may name something as `p0`. */
  title?: TextKey;
  p0?: string;
  /** What to say when nobody says why. */
  fallback?: string;
}

/**
 * Says that what the user asked for has failed, and why. An ended session leads to sign-in instead,
 * and nobody hears of the requests of another session.
 */
export async function reportFailure(
  failure: unknown,
  { isSameSession }: Pick<AnswerChecks, 'isSameSession'>,
  { title = 'native.na1ce28b1f77a', p0 = '', fallback = '' }: FailureWords = {},
): Promise<void> {
  if (!isSameSession() || (await leaveEndedSession(failure, { overForms: true }))) return;
  // The way on is being offered already.
  if (signInAsked.get() && isUnauthorizedError(failure)) return;
  const text1 = t(title, { p0 }).trim();
  const text2 = explainFailure(failure, fallback);
  if (isSameSession()) Toaster({ type: 'error', text1, text2 }, failure);
}

/** The same for a page that shows a failure itself: only whoever has left it meanwhile gets a message. */
export async function showFailure(
  failure: unknown,
  answer: AnswerChecks,
  show: () => unknown,
  words?: FailureWords,
): Promise<void> {
  if (!answer.isCurrent()) return reportFailure(failure, answer, words);
  if (!(await leaveEndedSession(failure, { overForms: true }))) await show();
}
