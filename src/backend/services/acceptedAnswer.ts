import { isDenied } from '../api/readers';

/**
 * Whether the server did what it was asked: it refuses some writes in an answer that is no HTTP
 * failure. Ask before telling the user that something was saved.
 */
export function isAcceptedAnswer(answer: unknown): boolean {
  const { success, status, error } = (answer ?? {}) as Record<string, unknown>;
  if (isDenied(success) || error) return false;
  if (status === false || status === 'error' || status === 'failed') return false;
  return !(typeof status === 'number' && status >= 400);
}
