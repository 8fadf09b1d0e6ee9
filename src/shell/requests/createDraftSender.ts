import equal from 'fast-deep-equal';
import { mayBeStored } from '#/backend/http/errors';
import type { Id } from '#/backend/types';
import { type Addition, createAdder } from './createAdder';

interface Draft<Entry> extends Addition<Entry> {
  /** Whose list it goes into. */
  owner: Id;
  /** All that is said in it. */
  content: unknown;
}

interface Attempt<Entry extends { id?: unknown }> extends Pick<Draft<Entry>, 'owner' | 'content'> {
  add: ReturnType<typeof createAdder<Entry>>;
  /** It may have arrived, and nobody could look since. */
  isLost: boolean;
}

/**
 * For a form that adds to a list. What the user has changed since an attempt without an answer is another entry: nobody
 * knows for sure which one is his, so that what was sent before is left alone. Answers with the owners of the lists in
 * which such an earlier one may stand as well.
 */
export function createDraftSender<Entry extends { id?: unknown }>() {
  let attempts: Attempt<Entry>[] = [];
  return async ({ owner, content, send, isIn, ...list }: Draft<Entry>): Promise<Id[]> => {
    const isThis = (each: Attempt<Entry>) => equal([each.owner, each.content], [owner, content]);
    const attempt = attempts.find(isThis) ?? { owner, content, add: createAdder(), isLost: false };
    const others = () => attempts.filter((each) => each !== attempt);
    attempts = [...others(), attempt];
    await attempt.add({
      ...list,
      async send() {
        try {
          await send();
        } catch (failure) {
          attempt.isLost ||= mayBeStored(failure);
          throw failure;
        }
      },
      async isIn(added) {
        const isThere = await isIn(added);
        attempt.isLost = false;
        return isThere;
      },
    });
    const lost = attempts.filter(({ isLost }) => isLost);
    attempts = others();
    return [...new Set(lost.map((each) => each.owner))];
  };
}
