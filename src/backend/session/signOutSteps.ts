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
 * after that, and 'store' last and only when the caller gave a dispatch. Where a sign-out was cut short
 * or a step failed, all but 'store' run at the next start as well, before any screen is there, and at a
 * sign-in that comes first, before anything of the new user is.
 */
export function registerSignOutStep(step: SignOutStep, run: Run): () => void {
  const runs = steps.get(step) ?? new Set();
  steps.set(step, runs.add(run));
  return () => void runs.delete(run);
}

/** Fails if one of them does, after all had their turn, those among them that another one has loaded. */
export async function runSignOutStep(step: SignOutStep, signOut: SignOut): Promise<void> {
  const failures: unknown[] = [];
  for (const run of steps.get(step) ?? []) {
    try {
      await run(signOut);
    } catch (error) {
      failures.push(error);
    }
  }
  if (failures.length > 0) throw failures[0];
}
