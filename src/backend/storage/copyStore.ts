import { LOCALES } from '#/locale/texts';
import { sha256Hex } from '#/platform/hash';
import { openSyncStore, type SyncStore } from '#/platform/kv';
import { answerField } from '../api/readers';
import { isAccepted, type Verdict } from '../http/acceptedBody';
import { decodeAnswer } from '../http/decodeAnswer';
import type { Answer, WorkoutRecord } from '../types';

export interface KeptAnswer {
  /** A digest of the session's token. */
  session: string;
  value: unknown;
  savedAt: number;
}

interface IndexItem {
  key: string;
  size: number;
  /** Whose workout it is; other copies say so in their names. */
  owner?: string;
}

/** The key under which a run leaves the time of its last write to the next one. */
const LAST_WRITE = 'last-write';

const LONGEST_ENTRY = 2_000_000;
const MOST_ENTRIES = 80;
const LARGEST_TOTAL = 8_000_000;

const isPinned = ({ key }: IndexItem): boolean => /(^|:)(me|athletes)$/.test(key);

function ownerOf(body: unknown): string | undefined {
  const workout = answerField(body as Answer<{ workout?: WorkoutRecord }>, 'workout');
  return workout?.user_id == null ? undefined : String(workout.user_id);
}

const languageInName = new RegExp(`:(?:${LOCALES.join('|')}):`);

/** The names under which the same read is kept in the other languages. */
const inOtherLanguages = (name: string): string[] =>
  LOCALES.map((locale) => name.replace(languageInName, `:${locale}:`)).filter(
    (other) => other !== name,
  );

let digested = { session: '', digest: '' };

/** Says whose a copy is without opening the account to whoever finds it. */
function digestOf(session: string): string {
  if (session !== digested.session) digested = { session, digest: sha256Hex(session) };
  return digested.digest;
}

/** The copies as they lie on the phone, each for one session. The oldest give way to new ones. */
export function createCopyStore(openStore: () => SyncStore) {
  let opened: SyncStore | undefined;
  const store = (): SyncStore => (opened ??= openStore());
  const entryKey = (name: string) => `entry:${name}`;

  /** Reads one entry as often as it is asked for, and decodes it only when its text changed. */
  function reader(
    session: string,
    name: string,
    accepts: Verdict = isAccepted,
  ): () => KeptAnswer | undefined {
    const owner = digestOf(session);
    let text: string | undefined;
    let entry: KeptAnswer | undefined;
    return () => {
      try {
        const current = store().get(entryKey(name));
        if (current !== text) {
          text = current;
          entry = undefined;
          entry = current === undefined ? undefined : (decodeAnswer(current) as KeptAnswer);
          // Earlier versions also kept what was no answer, and wrote the token itself.
          if (!accepts(entry?.value)) entry = undefined;
          if (entry?.session === session) put(name, (entry = { ...entry, session: owner }));
        }
      } catch {
        return undefined;
      }
      return entry?.session === owner ? entry : undefined;
    };
  }

  /** For when the server is away: words in another language are better than none. */
  const inAnotherLanguage = (
    session: string,
    name: string,
    accepts?: Verdict,
  ): KeptAnswer | undefined =>
    inOtherLanguages(name).reduce<KeptAnswer | undefined>(
      (found, each) => found ?? reader(session, each, accepts)(),
      undefined,
    );

  function readIndex(): IndexItem[] {
    try {
      const items: IndexItem[] = JSON.parse(store().get('index') ?? '');
      return items.filter(({ key, size }) => typeof key === 'string' && Number.isFinite(size));
    } catch {
      // Entries that no index names would never be evicted.
      store().clear();
      return [];
    }
  }

  function put(name: string, entry: KeptAnswer): boolean {
    try {
      const text = JSON.stringify(entry);
      if (text.length > LONGEST_ENTRY) return false;
      const items = readIndex().filter(({ key }) => key !== name);
      items.push({ key: name, size: text.length, owner: ownerOf(entry.value) });
      let total = items.reduce((sum, { size }) => sum + size, 0);
      while (items.length > MOST_ENTRIES || total > LARGEST_TOTAL) {
        const oldest = items.findIndex((item) => !isPinned(item));
        const [item] = oldest < 0 ? [] : items.splice(oldest, 1);
        if (!item) break;
        total -= item.size;
        store().delete(entryKey(item.key));
      }
      // The index goes first: a kill between the two must not leave an entry that nobody knows of.
      store().set('index', JSON.stringify(items));
      if (items.at(-1)?.key !== name) return false;
      store().set(entryKey(name), text);
      return true;
    } catch {
      // A copy that cannot be written is simply missing.
      return false;
    }
  }

  /** The answer is whether it was stored. */
  const save = (session: string, name: string, value: unknown, savedAt: number): boolean =>
    put(name, { session: digestOf(session), value, savedAt });

  function remove(session: string, name: string): void {
    try {
      if (!reader(session, name)()) return;
      store().delete(entryKey(name));
      store().set('index', JSON.stringify(readIndex().filter(({ key }) => key !== name)));
    } catch {
      // It stays, as after a failed read.
    }
  }

  /** Whether a copy of an earlier run was saved before that run's last write. */
  function isOutdated({ savedAt }: KeptAnswer): boolean {
    try {
      return savedAt <= Number(store().get(LAST_WRITE) ?? Number.NEGATIVE_INFINITY);
    } catch {
      return true;
    }
  }

  /**
   * Tells the next run of a write, also of one that only begins: the app may be closed before its answer
   * comes, and opened again within the life of a copy.
   */
  function rememberWrite(time: number): void {
    try {
      store().set(LAST_WRITE, String(time));
    } catch {
      // This run goes by its revision.
    }
  }

  return {
    reader,
    inAnotherLanguage,
    save,
    remove,
    isOutdated,
    rememberWrite,

    /** Removes the copies that are not wanted any more. Of a workout's copy the owner is known too. */
    forget(isUnwanted: (name: string, owner?: string) => boolean): void {
      try {
        const items = readIndex();
        const left = items.filter(({ key, owner }) => !isUnwanted(key, owner));
        if (left.length === items.length) return;
        for (const item of items) if (!left.includes(item)) store().delete(entryKey(item.key));
        store().set('index', JSON.stringify(left));
      } catch {
        // They stay, as after a failed read.
      }
    },

    /** The same user goes on under another token, and so do the copies. */
    handOver(from: string, to: string): void {
      const [before, after] = [from, to].map(sha256Hex) as [string, string];
      try {
        for (const { key } of readIndex()) {
          const text = store().get(entryKey(key));
          const isOurs = text?.startsWith(`{"session":"${before}"`);
          if (text && isOurs) store().set(entryKey(key), text.replace(before, after));
        }
      } catch {
        // Those that are left answer to nobody, until newer ones take their place.
      }
    },

    clear(): void {
      try {
        store().clear();
      } catch {
        // What is left is encrypted and answers to no other session.
      }
    },
  };
}

/** The store of all copies, which a sign-out empties. */
export const openCopies = (): SyncStore => openSyncStore('xelto-offline-reads-v1');
