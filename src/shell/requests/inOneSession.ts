import { captureAuthSessionScope } from '#/backend/session/authSession';

/** Runs the writes of one save: none goes out in the name of whoever has signed in meanwhile. */
export function inOneSession() {
  const isSameSession = captureAuthSessionScope();
  return async <Answer>(write: () => Promise<Answer>): Promise<Answer> => {
    if (!isSameSession()) throw new Error('Authentication session changed.');
    return write();
  };
}
