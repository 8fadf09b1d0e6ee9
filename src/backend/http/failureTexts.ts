import { t } from '#/locale/translate';
import { BAD_RESPONSE } from './client';
import { ApiError, type FailedResponse, getHttpStatus } from './errors';

interface Failure {
  name?: unknown;
  message?: unknown;
  code?: unknown;
  status?: unknown;
  data?: unknown;
  response?: FailedResponse;
}

const textOr = (...candidates: unknown[]): string | undefined =>
  candidates.find((text): text is string => typeof text === 'string' && text.trim() !== '');

const isAnswered = (status: unknown): boolean => Number(status) >= 200 && Number(status) < 300;

/** What a person can do about a failure that the server has no words for. */
export function failureKindText(failure: unknown): string | undefined {
  const status = getHttpStatus(failure);
  if (status !== undefined) return status >= 500 ? t('uiStates.serverBody') : undefined;
  const { code } = (failure ?? {}) as Failure;
  if (code === 'ECONNABORTED') return t('uiStates.timeoutBody');
  if (code === 'AUTH_SESSION_MISSING') return t('uiStates.signedOutBody');
  if (code === BAD_RESPONSE) return t('uiStates.serverBody');
  return code === 'ERR_NETWORK' ? t('uiStates.connectionBody') : undefined;
}

/** The words of a failure that the app threw itself; those of all others are for developers. */
const ownWords = (failure: unknown): string | undefined =>
  failure instanceof Error && failure.name === 'Error' ? failure.message : undefined;

/** The failure in the shape that callers know, without anything of the request. */
export function apiErrorOf(failure: unknown, url: string): ApiError {
  const { name, code, response, data } = (failure ?? {}) as Failure;
  const body = response?.data ?? data;
  const { message: said, error: named, status } = (body ?? {}) as Record<string, unknown>;
  const text =
    textOr(said, named, failureKindText(failure), ownWords(failure)) ?? t('native.ne4fdd6eefbe9');
  const error = new ApiError(text, url, {
    status: response?.status ?? (typeof status === 'number' ? status : undefined),
    data: body,
    ...(response && { headers: response.headers }),
  });
  if (typeof code === 'string') error.code = code;
  if (failure instanceof Error && typeof name === 'string') error.name = name;
  return error;
}

export function handleError(failure: unknown, url: string): never {
  throw apiErrorOf(failure, url);
}

/**
 * For an answer without what was asked for: nobody knows then what the server has done, as if none had
 * come.
 */
export function missingInAnswer(message = t('uiStates.serverBody')): ApiError {
  const error = new ApiError(message, '', { data: { message } });
  error.code = BAD_RESPONSE;
  return error;
}

/** What to tell the user: the server's words, else what kind of failure it was, else the fallback. */
export function extractApiErrorMessage(failure: unknown, fallback: string): string {
  const { response } = (failure ?? {}) as Failure;
  const { message, errors, error } = (response?.data ?? {}) as Record<string, unknown>;
  const first = errors && typeof errors === 'object' ? Object.values(errors)[0] : undefined;
  const said = textOr(message, Array.isArray(first) ? first[0] : first, error);
  return said ?? textOr(failureKindText(failure), ownWords(failure)) ?? fallback;
}

const MOST_FIELDS = 3;

/** The same with what is wrong in which field of a refused input, where the message itself doesn't say so. */
export function explainFailure(failure: unknown, fallback: string): string {
  const text = extractApiErrorMessage(failure, fallback);
  const { response } = (failure ?? {}) as Failure;
  const { errors } = (response?.data ?? {}) as Record<string, unknown>;
  if (response?.status !== 422 || !errors || typeof errors !== 'object') return text;
  const fields = Object.values(errors).flatMap((said) => textOr([said].flat()[0])?.trim() ?? []);
  const unsaid = [...new Set(fields)].filter((said) => !text.includes(said));
  return [text, ...unsaid.slice(0, MOST_FIELDS)].join('\n');
}

/** What the server says about a refused input; any other failure gives the fallback. */
export function extractApiValidationMessage(failure: unknown, fallback: string): string {
  const { response, status: own, data } = (failure ?? {}) as Failure;
  const status = response?.status ?? own;
  if (status !== 422 && !isAnswered(status)) return fallback;
  const { message } = (response?.data ?? data ?? {}) as Record<string, unknown>;
  return textOr(message)?.trim() ?? fallback;
}
