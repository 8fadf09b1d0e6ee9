import { isUnanswered } from '#/backend/http/errors';
import { registerSignOutStep } from '#/backend/session/signOutSteps';
import { createSender } from './createSender';

interface Addition<Entry> {
  send: () => Promise<unknown>;
  /** The list that it is added to, as the server has it. */
  read: () => Promise<readonly Entry[]>;
  /** The list before this attempt, or how to read it where an earlier one went to another list. */
  before?: readonly Entry[] | (() => Promise<readonly Entry[]>);
  /** What the app knows of the list already, however old and whether whole or not. */
  known?: readonly Entry[];
  /** Whether what is new in the list holds what was sent. */
  isIn: (added: Entry[]) => boolean;
}

/**
 * A sender of what a list of the server may hold twice, such as files of one name: only what no list
 * had before the first attempt tells that it has arrived.
 */
export function createAdder<Entry extends { id?: unknown }>() {
  const sendOnce = createSender();
  /** All that was there before an attempt which may have arrived. */
  const older = new Set<unknown>();
  let wasSilent = false;

  /**
   * Without a list what somebody else has added would be taken for what is sent now. On a line that is too bad to read
   * it, the answer to what is sent would get lost as well; but where only the list fails, the next attempt has to get
   * through.
   */
  function passFailure(failure: unknown): [] {
    if (wasSilent || !isUnanswered(failure)) return [];
    wasSilent = true;
    throw failure;
  }

  return async ({ send, read, before = read, known = [], isIn }: Addition<Entry>) => {
    await sendOnce({
      async prepare() {
        const list = typeof before === 'function' ? await before().catch(passFailure) : before;
        for (const { id } of [...known, ...list]) older.add(id);
      },
      send,
      hasArrived: async () => isIn((await read()).filter(({ id }) => !older.has(id))),
    });
    wasSilent = false;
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
