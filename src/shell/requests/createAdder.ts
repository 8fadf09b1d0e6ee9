import { missingInAnswer } from '#/backend/http/failureTexts';
import { registerSignOutStep } from '#/backend/session/signOutSteps';
import { sleep } from '#/platform/sleep';
import { createSender } from './createSender';

export interface Addition<Entry> {
  send: () => Promise<unknown>;
  /** The list that it is added to, as the server has it; nothing where its answer names none. */
  read: () => Promise<readonly Entry[] | undefined>;
  /** The list as it was read a moment ago. */
  before?: readonly Entry[];
  /** What the app knows of the list already, however old and whether whole or not. */
  known?: readonly Entry[];
  /** The list names less than is sent: what looks like it may be somebody else's. */
  isVague?: boolean;
  /** Whether what is new in the list holds what was sent. */
  isIn: (added: Entry[]) => boolean | Promise<boolean>;
}

/** On a line that is too bad to read the list, what is sent may get through all the same. */
const LONGEST_READING_MS = 4000;

/**
 * A sender of what a list of the server may hold twice, such as files of one name: only what wasn't there
 * before an attempt tells that it has arrived.
 */
export function createAdder<Entry extends { id?: unknown }>() {
  const sendOnce = createSender();
  /** All that was there before an attempt which may have arrived. */
  const older = new Set<unknown>();
  let wasRead = false;
  let wasMissing = false;
  /** The attempt that nobody has looked for yet. */
  let latest: object | undefined;

  /** An answer without the list may be wrong. A server that leaves out an empty one says so again. */
  async function readList(read: Addition<Entry>['read']): Promise<readonly Entry[]> {
    const list = await read();
    const isNews = !list && !wasMissing;
    wasMissing = !list;
    if (isNews) throw missingInAnswer();
    return list ?? [];
  }

  return ({ send, read: ask, before, known = [], isVague, isIn }: Addition<Entry>) => {
    const read = () => readList(ask);

    async function prepare(): Promise<void> {
      const attempt = {};
      latest = attempt;
      wasRead = false;
      for (const { id } of known) older.add(id);
      let isSent = false;
      const note = (list: readonly Entry[]) => {
        // By now it may hold what was sent. What is vague counts for nothing without any list.
        if (attempt !== latest || (isSent && !isVague)) return;
        wasRead = true;
        for (const { id } of list) older.add(id);
      };
      const readAgain = (failure: unknown) => (isSent ? Promise.reject(failure) : read());
      const reading = before ? Promise.resolve(before) : read().catch(readAgain);
      await Promise.race([reading.then(note, () => {}), sleep(LONGEST_READING_MS)]);
      isSent = true;
    }

    return sendOnce({
      prepare,
      send,
      async hasArrived() {
        latest = undefined;
        const added = (await read()).filter(({ id }) => !older.has(id));
        return (wasRead || !isVague) && isIn(added);
      },
    });
  };
}

/**
 * Adders that outlive their screens: each is kept under its key until what it adds has arrived, for whoever begins
 * anew may mean what got lost.
 */
export function createAdders<Entry extends { id?: unknown }>() {
  const adders = new Map<string, ReturnType<typeof createAdder<Entry>>>();
  registerSignOutStep('store', () => adders.clear());
  return async (key: string, addition: Addition<Entry>): Promise<void> => {
    const add = adders.get(key) ?? createAdder<Entry>();
    adders.set(key, add);
    await add(addition);
    adders.delete(key);
  };
}
