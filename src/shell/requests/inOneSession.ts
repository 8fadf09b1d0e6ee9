import { captureAuthSessionScope } from '#/backend/session/authSession';

/** Runs what belongs together: nothing of it goes out in the name of whoever has signed in meanwhile. */
export function inOneSession() {
  const isSameSession = captureAuthSessionScope();
  return async <Answer>(work: () => Promise<Answer>): Promise<Answer> => {
    if (!isSameSession()) throw new Error('Authentication session changed.');
    return work();
  };
}
