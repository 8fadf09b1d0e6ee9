import { isAcceptedAnswer } from '../services/acceptedAnswer';
import { HttpFailure, type HttpRequest, type HttpResponse } from './client';

/** Whether a body says that the server did what it was asked. */
export type Verdict = (body: unknown) => boolean;

const isSaved: Verdict = (body) => {
  if (isAcceptedAnswer(body)) return true;
  const { success, id } = body as Record<string, unknown>;
  // A saved record may have a state of its own: a document is stored even if nothing was read in it.
  return success === true || (success !== false && id !== undefined);
};

/** The body of an answer to a write. One that refuses it fails as if the status had said so. */
export function acceptedBody<T>(
  { length: _, ...answer }: HttpResponse<T>,
  request: Pick<HttpRequest, 'method' | 'url'>,
  accepts: Verdict = isSaved,
): T {
  const { data } = answer;
  if (accepts(data)) return data;
  const { status } = data as { status?: unknown };
  const response = typeof status === 'number' ? { ...answer, status } : answer;
  throw new HttpFailure('Refused in an answer', 'ERR_BAD_REQUEST', request, response);
}
