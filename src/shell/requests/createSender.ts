import { isUnanswered } from '#/backend/http/errors';

interface Sending {
  send: () => Promise<unknown>;
  /** Whether the server has it already. */
  hasArrived: () => Promise<boolean>;
}

/**
 * For a write that must not happen twice. When no answer comes, it may have arrived all the same:
 * the server is asked before the user hears of a failure, and before it is sent again.
 */
export function createSender(): (sending: Sending) => Promise<void> {
  let doubtful = false;
  return async ({ send, hasArrived }) => {
    const arrived = doubtful && (await hasArrived());
    doubtful = false;
    if (arrived) return;
    try {
      await send();
    } catch (failure) {
      const silent = isUnanswered(failure);
      if (silent && (await hasArrived().catch(() => false))) return;
      doubtful = silent;
      throw failure;
    }
  };
}
