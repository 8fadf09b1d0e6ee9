import equal from 'fast-deep-equal';
import { getHttpStatus, mayBeStored } from '#/backend/http/errors';
import type { Id } from '#/backend/types';
import { createAdder } from './createAdder';

interface Draft<Entry, Found> {
  /** Whose list it goes into: what was sent to another one says nothing of this one. */
  owner: Id;
  /** All that is said in it, where that may change between two attempts. */
  content?: unknown;
  send: () => Promise<unknown>;
  /** The list, as the server has it. */
  read: () => Promise<readonly Entry[]>;
  /** What the app knows of the list already, however old and whether whole or not. */
  known?: readonly Entry[];
  /** What was sent, among what is new in the list. */
  find: (added: Entry[]) => Found | undefined;
  /** Makes what an earlier attempt has stored into this; false where it has removed that instead. */
  change?: (stored: Found) => Promise<unknown>;
}

/** Whether it was changed: somebody else may have deleted it meanwhile. */
async function isChanged(change: Promise<unknown> | undefined): Promise<boolean> {
  try {
    return (await change) !== false;
  } catch (failure) {
    if (getHttpStatus(failure) === 404) return false;
    throw failure;
  }
}

function createListSender<Entry extends { id?: unknown }, Found>() {
  const addOnce = createAdder<Entry>();
  /** As it was sent last, while nobody knows whether it is stored like that. */
  let last: Draft<Entry, Found> | undefined;
  let stored: Found | undefined;
  /** The last attempt may have arrived, and nobody could look since. */
  let isLost = false;

  const add = (draft: Draft<Entry, Found>): Promise<void> =>
    addOnce({
      async send() {
        last = draft;
        try {
          await draft.send();
        } catch (failure) {
          isLost = mayBeStored(failure);
          throw failure;
        }
      },
      before: draft.read,
      known: draft.known,
      read: () => (last ?? draft).read(),
      isIn(added) {
        isLost = false;
        stored = last?.find(added);
        return stored !== undefined;
      },
    });

  const send = async (draft: Draft<Entry, Found>): Promise<void> => {
    if (stored === undefined) await add(draft);
    if (stored !== undefined && !equal(last?.content, draft.content)) {
      last = undefined;
      if (!(await isChanged(draft.change?.(stored)))) {
        stored = undefined;
        await add(draft);
      }
    }
    last = undefined;
    stored = undefined;
  };
  return { send, mayStand: () => isLost || stored !== undefined };
}

/**
 * For a form that adds to a list. What was sent without an answer may be stored, and the user may have gone on writing
 * since then: it is changed, neither left as it was nor sent a second time. Answers with the owners of other lists in
 * which it may stand as well, since it was first meant for them.
 */
export function createDraftSender<Entry extends { id?: unknown }, Found>() {
  const senders = new Map<Id, ReturnType<typeof createListSender<Entry, Found>>>();
  return async (draft: Draft<Entry, Found>): Promise<Id[]> => {
    const sender = senders.get(draft.owner) ?? createListSender<Entry, Found>();
    senders.set(draft.owner, sender);
    await sender.send(draft);
    return [...senders].flatMap(([owner, { mayStand }]) => (mayStand() ? [owner] : []));
  };
}
