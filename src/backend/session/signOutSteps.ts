/** What a sign-out tells those who clean up behind the user. */
export interface SignOut {
  /** The server ended the session; otherwise the user did. */
  expired: boolean;
  /** The store's dispatch, when the caller of the sign-out gave one. */
  dispatch?: SignOutDispatch;
}

export type SignOutDispatch = (action: { type: string; payload?: unknown }) => unknown;

export type SignOutStep = 'push' | 'files' | 'analytics' | 'store';

type Run = (signOut: SignOut) => unknown;

const steps = new Map<SignOutStep, Set<Run>>();

/**
 * Services put their part of a sign-out here themselves, so that the session needs to know none
 * of them. The session runs 'push' and 'files' before the stored copies are removed, 'analytics'
 * after that, and 'store' last and only when the caller gave a dispatch.
 */
export function registerSignOutStep(step: SignOutStep, run: Run): () => void {
  const runs = steps.get(step) ?? new Set();
  steps.set(step, runs.add(run));
  return () => void runs.delete(run);
}

export async function runSignOutStep(step: SignOutStep, signOut: SignOut): Promise<void> {
  for (const run of [...(steps.get(step) ?? [])]) await run(signOut);
}
