import { askedPause, type FailedResponse } from '#/backend/http/errors';
import { failureKindText } from '#/backend/http/failureTexts';

interface Failure extends FailedResponse {
  message?: unknown;
  code?: unknown;
  response?: FailedResponse;
}

const MOST_WAIT_SECONDS = 86_400;
const LONGEST_MESSAGE = 240;
/** What a server says about itself rather than to its user. */
const INTERNALS = /permission denied|\/var\/www\/|stack trace|SQLSTATE|<[^>]+>/i;

/** The server's own words, where they are meant for people; else the fallback. */
export function authErrorMessage(error: unknown, fallback: string): string {
  const { response, status, data, message } = (error ?? {}) as Failure;
  const answered = (response?.status ?? status) !== undefined;
  const reason = answered ? undefined : failureKindText(error);
  if (reason) return reason;
  const body = (response?.data ?? data) as { message?: unknown; error?: unknown } | undefined;
  const text = body?.message ?? body?.error ?? message;
  if (Number(response?.status ?? status) >= 500) return fallback;
  if (typeof text !== 'string' || text.length > LONGEST_MESSAGE) return fallback;
  return INTERNALS.test(text) ? fallback : text.trim() || fallback;
}

/** How long a user waits after too many tries, when the server says so. */
export function retryAfterSeconds(error: unknown): number | undefined {
  const seconds = askedPause(error);
  return seconds && Math.min(Math.ceil(seconds), MOST_WAIT_SECONDS);
}

/** The phone knew that it was offline and sent nothing. */
export function wasNeverSent(error: unknown): boolean {
  const { code, response } = (error ?? {}) as Failure;
  return code === 'ERR_NETWORK' && response === undefined;
}

/** The fields that the server refused, by its own names. */
export function refusedFields(error: unknown): string[] {
  const { response } = (error ?? {}) as Failure;
  const { errors } = (response?.data ?? {}) as { errors?: unknown };
  return errors && typeof errors === 'object' ? Object.keys(errors) : [];
}
