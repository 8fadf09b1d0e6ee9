import { mayBeStored } from '#/backend/http/errors';
import { inOneSession } from './inOneSession';

interface Sending {
  /** Comes before each attempt, once the earlier ones are known to have failed. */
  prepare?: () => Promise<void>;
  send: () => Promise<unknown>;
  /** Whether the server has it already. */
  hasArrived: () => Promise<boolean>;
}

/**
 * For a write that must not happen twice. One that fails may have arrived all the same: the server is asked
 * before the user hears of a failure, and before it is sent again.
 */
export function createSender(): (sending: Sending) => Promise<void> {
  let doubtful = false;
  return async ({ prepare, send, hasArrived }) => {
    const write = inOneSession();
    const arrived = doubtful && (await hasArrived());
    doubtful = false;
    if (arrived) return;
    await prepare?.();
    try {
      await write(send);
    } catch (failure) {
      const isPossible = mayBeStored(failure);
      if (isPossible && (await hasArrived().catch(() => false))) return;
      doubtful = isPossible;
      throw failure;
    }
  };
}
