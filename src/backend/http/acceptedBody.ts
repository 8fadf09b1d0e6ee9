import { isDenied } from '../api/readers';
import { isAcceptedAnswer } from '../services/acceptedAnswer';
import { BAD_RESPONSE, HttpFailure, type HttpRequest, type HttpResponse } from './client';

/** Whether a body says that the server did what it was asked. */
export type Verdict = (body: unknown) => boolean;

type Asked = Pick<HttpRequest, 'method' | 'url'>;

export const isAccepted: Verdict = (body) => {
  if (isAcceptedAnswer(body)) return true;
  const { success, id } = body as Record<string, unknown>;
  // A saved record may have a state of its own: a document is stored even if nothing was read in it.
  return Number(success) === 1 || (!isDenied(success) && id !== undefined);
};

/** The body of an answer to a write. One that refuses it fails as if the status had said so. */
export function acceptedBody<T>(
  { length: _, ...answer }: HttpResponse<T>,
  request: Asked,
  accepts: Verdict = isAccepted,
): T {
  const { data } = answer;
  if (accepts(data)) return data;
  const { status } = data as { status?: unknown };
  const response = typeof status === 'number' ? { ...answer, status } : answer;
  throw new HttpFailure('Refused in an answer', 'ERR_BAD_REQUEST', request, response);
}

/** The status of a server that is away. */
const AWAY = 502;

/**
 * The body of an answer to a read. One that holds nothing of what was asked fails as if the server were
 * away, whatever it says: what is known so far stays.
 */
export function answeredBody<T>(
  { length: _, ...answer }: HttpResponse<T>,
  request: Asked,
  accepts: Verdict = isAccepted,
): T {
  const { data } = answer;
  if (typeof data === 'object' && data !== null && accepts(data)) return data;
  const response = { ...answer, status: AWAY };
  throw new HttpFailure('Nothing of what was asked for', BAD_RESPONSE, request, response);
}
