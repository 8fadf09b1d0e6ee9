import equal from 'fast-deep-equal';
import { createAdder } from './createAdder';

interface Draft<Entry, Found> {
  /** Whose list it goes into: for another one nothing was sent yet. */
  owner: unknown;
  /** All that is said in it, where that may change between two attempts. */
  content?: unknown;
  send: () => Promise<unknown>;
  /** The list, as the server has it. */
  read: () => Promise<readonly Entry[]>;
  /** The list before the first attempt. */
  before: readonly Entry[];
  /** What was sent, among what is new in the list. */
  find: (added: Entry[]) => Found | undefined;
  /** Makes what an earlier attempt has stored into this. */
  change?: (stored: Found) => Promise<unknown>;
}

/**
 * For a form that adds to a list. What was sent without an answer may be stored, and the user may have gone on writing
 * since then: it is changed, neither left as it was nor sent a second time.
 */
export function createDraftSender<Entry extends { id?: unknown }, Found>() {
  const addOnce = createAdder<Entry>();
  /** As it was sent last, while nobody knows whether it is stored like that. */
  let last: Draft<Entry, Found> | undefined;
  let stored: Found | undefined;
  return async (draft: Draft<Entry, Found>): Promise<void> => {
    let sent = last && last.owner === draft.owner ? last : draft;
    if (sent === draft) stored = undefined;
    if (stored === undefined) {
      await addOnce({
        async send() {
          sent = draft;
          last = draft;
          await draft.send();
        },
        before: draft.before,
        read: () => sent.read(),
        isIn(added) {
          stored = sent.find(added);
          return stored !== undefined;
        },
      });
    }
    if (stored !== undefined && !equal(sent.content, draft.content)) {
      last = { ...sent, content: undefined };
      await draft.change?.(stored);
    }
    last = undefined;
    stored = undefined;
  };
}
