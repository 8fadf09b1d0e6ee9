import { getHttpStatus, isUnanswered } from '#/backend/http/errors';
import { createSender } from './createSender';

interface Addition<Entry> {
  send: () => Promise<unknown>;
  /** The list that it is added to, as the server has it. */
  read: () => Promise<readonly Entry[]>;
  /** The list before the first attempt, where that is known: otherwise it is read. */
  before?: readonly Entry[];
  /** Whether what is new in the list holds what was sent. */
  isIn: (added: Entry[]) => boolean;
}

/**
 * A sender of what a list of the server may hold twice, such as files of one name: only what wasn't
 * there before the first attempt tells that it has arrived.
 */
export function createAdder<Entry extends { id?: unknown }>() {
  const sendOnce = createSender();
  let known: Set<unknown> | undefined;
  let wasSilent = false;

  /**
   * Without a list nothing tells later whether it has arrived. On a line that is too bad to read it, the answer
   * to what is sent would get lost as well; but where only the list fails, the next attempt has to get through.
   */
  function passFailure(failure: unknown): undefined {
    if (wasSilent || !isUnanswered(failure)) return;
    wasSilent = true;
    throw failure;
  }

  return async ({ send, read, before, isIn }: Addition<Entry>): Promise<void> => {
    const list = known ? undefined : (before ?? (await read().catch(passFailure)));
    known ??= list && new Set(list.map(({ id }) => id));
    try {
      await sendOnce({
        send,
        hasArrived: async () =>
          known !== undefined && isIn((await read()).filter(({ id }) => !known?.has(id))),
      });
    } catch (failure) {
      if (getHttpStatus(failure) !== undefined) known = undefined;
      throw failure;
    }
    known = undefined;
    wasSilent = false;
  };
}
