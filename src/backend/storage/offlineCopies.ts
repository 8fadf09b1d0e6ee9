import { LOCALES } from '#/locale/texts';
import { sha256Hex } from '#/platform/hash';
import { openSyncStore, type SyncStore } from '#/platform/kv';
import { answerField } from '../api/readers';
import { isAccepted, type Verdict } from '../http/acceptedBody';
import { decodeAnswer } from '../http/decodeAnswer';
import { getHttpStatus } from '../http/errors';
import { abortedRead, isCancelledRead, type SharedRead, shareRead } from '../http/sharedRead';
import type { Answer, WorkoutRecord } from '../types';

export interface ReadFreshness {
  /** Counts the writes and edits that made older copies stale. */
  revision: number;
  invalidAfter: number;
}

export interface OfflineReadOptions {
  /** Milliseconds for which a copy answers without a request; without it none does. */
  staleTime?: number;
  /** Milliseconds after which a copy that knows the last write answers for a slow server. */
  patience?: number;
  /** Whether a body holds what is asked for: a copy that doesn't is none. */
  accepts?: Verdict;
  /** Only the server may answer. */
  force?: boolean;
  /** What to keep of a body that is too long for a copy, for reads that only the server answers. */
  shorten?: (body: unknown) => unknown;
  /** With false a copy answers only while it is fresh, and never for a server that is slow or away. */
  standIn?: boolean;
  /** Ends this caller's wait; the request itself ends with its last reader. */
  signal?: AbortSignal;
}

interface OfflineReadEntry {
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

/** Asks the server. The signal ends with the last reader. */
type OfflineFetch<T> = (signal: AbortSignal) => Promise<T>;

interface OfflineRead<T> {
  session: string;
  name: string;
  fetch: OfflineFetch<T>;
  isSameSession: () => Promise<boolean>;
  shorten?: (body: unknown) => unknown;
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

/** The session ended during a read. Screens treat it like a cancelled read: they are gone or reset. */
function sessionChanged(): Error & { code: string } {
  const error = Object.assign(new Error('SESSION_CHANGED'), { code: 'SESSION_CHANGED' });
  error.name = 'AbortError';
  return error;
}

const isSessionChange = (failure: unknown): boolean =>
  (failure as { code?: unknown }).code === 'SESSION_CHANGED';

/** When the phone saved them. */
const storedBodies = new WeakMap<object, number>();

/**
 * Whether an answer, or a record inside it, is the phone's older copy and not the server's word.
 * It may be shown; a form that starts from it could overwrite something newer.
 */
export const isStoredCopy = (body: unknown): boolean =>
  typeof body === 'object' && body !== null && storedBodies.has(body);

/** The time at which the phone saved such a copy. */
export const savedTimeOf = (body: unknown): number | undefined =>
  typeof body === 'object' && body !== null ? storedBodies.get(body) : undefined;

/** Marks a body and the records that callers take out of it, but not each of a long list. */
function markStored<T>(body: T, savedAt: number, depth = 3): T {
  if (typeof body !== 'object' || body === null) return body;
  storedBodies.set(body, savedAt);
  if (depth > 0 && !Array.isArray(body)) {
    for (const part of Object.values(body)) markStored(part, savedAt, depth - 1);
  }
  return body;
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

/** Copies of server answers on the phone, each for the session that read it. */
export function createOfflineCopies({
  openStore,
  now = Date.now,
}: {
  openStore: () => SyncStore;
  now?: () => number;
}) {
  let opened: SyncStore | undefined;
  const freshness: ReadFreshness = { revision: 0, invalidAfter: 0 };
  /** The revision at which this process saved a copy; those of earlier runs count as revision 0. */
  const savedAtRevision = new Map<string, number>();
  const underWay = new Map<string, SharedRead<unknown>>();

  const store = (): SyncStore => (opened ??= openStore());
  const entryKey = (name: string) => `entry:${name}`;

  /** Reads one entry as often as it is asked for, and decodes it only when its text changed. */
  function entryReader(
    session: string,
    name: string,
    accepts: Verdict = isAccepted,
  ): () => OfflineReadEntry | undefined {
    const owner = digestOf(session);
    let text: string | undefined;
    let entry: OfflineReadEntry | undefined;
    return () => {
      try {
        const current = store().get(entryKey(name));
        if (current !== text) {
          text = current;
          entry = undefined;
          entry = current === undefined ? undefined : (decodeAnswer(current) as OfflineReadEntry);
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
  ): OfflineReadEntry | undefined =>
    inOtherLanguages(name).reduce<OfflineReadEntry | undefined>(
      (found, each) => found ?? entryReader(session, each, accepts)(),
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

  /** The answer is whether it was stored. */
  function put(name: string, entry: OfflineReadEntry): boolean {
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

  function keep({ session, name, shorten }: OfflineRead<unknown>, value: unknown): void {
    const { revision } = freshness;
    const entry = { session: digestOf(session), value, savedAt: now() };
    const isKept = put(name, entry) || (shorten && put(name, { ...entry, value: shorten(value) }));
    if (isKept) savedAtRevision.set(name, revision);
  }

  function remove(session: string, name: string): void {
    try {
      if (!entryReader(session, name)()) return;
      store().delete(entryKey(name));
      store().set('index', JSON.stringify(readIndex().filter(({ key }) => key !== name)));
    } catch {
      // It stays, as after a failed read.
    }
  }

  /** Whether a copy of an earlier run was saved before that run's last write. */
  function isOutdated({ savedAt }: OfflineReadEntry): boolean {
    try {
      return savedAt <= Number(store().get(LAST_WRITE) ?? Number.NEGATIVE_INFINITY);
    } catch {
      return true;
    }
  }

  function knowsLastWrite(name: string, entry: OfflineReadEntry): boolean {
    const savedAt = savedAtRevision.get(name);
    if ((savedAt ?? 0) !== freshness.revision) return false;
    return savedAt !== undefined || !isOutdated(entry);
  }

  function isFresh(entry: OfflineReadEntry, staleTime: number): boolean {
    // A copy from the future was saved before the clock was set back.
    const age = now() - entry.savedAt;
    return age >= 0 && age < staleTime;
  }

  /**
   * Tells the next run of a write, also of one that only begins: the app may be closed before its answer
   * comes, and opened again within the life of a copy.
   */
  function rememberWrite(): void {
    try {
      store().set(LAST_WRITE, String(now()));
    } catch {
      // This run goes by its revision.
    }
  }

  function invalidateReadFreshness(): void {
    freshness.revision += 1;
    freshness.invalidAfter = now();
    rememberWrite();
  }

  /** Starts the request that every reader of this revision, session and name waits for. */
  function start<T>(key: string, asked: OfflineRead<T>): SharedRead<T> {
    const { session, name, fetch, isSameSession } = asked;
    const { revision } = freshness;
    const end = () => {
      if (underWay.get(key) === read) underWay.delete(key);
    };
    const read = shareRead<T>(async (signal) => {
      try {
        const body = await fetch(signal);
        if (!(await isSameSession())) throw sessionChanged();
        if (revision === freshness.revision) keep(asked, body);
        return body;
      } catch (failure) {
        const gone = [403, 404].includes(getHttpStatus(failure) ?? 0);
        if (gone && revision === freshness.revision) remove(session, name);
        throw failure;
      } finally {
        end();
      }
    }, end);
    underWay.set(key, read);
    return read;
  }

  async function ask<T>(read: OfflineRead<T>, signal?: AbortSignal): Promise<T> {
    for (;;) {
      const key = JSON.stringify([freshness.revision, read.session, read.name]);
      const other = underWay.get(key) as SharedRead<T> | undefined;
      if (!other) return start(key, read).join(signal);
      try {
        return await other.join(signal);
      } catch (failure) {
        // Whoever started the request may have given it up, though this caller did not.
        const theirs = isCancelledRead(failure) && !isSessionChange(failure);
        if (!theirs || signal?.aborted) throw failure;
      }
    }
  }

  return {
    readFreshness: (): ReadFreshness => ({ ...freshness }),

    invalidateReadFreshness,

    rememberWrite,

    readOffline<T = unknown>(session: string | null | undefined, name: string): T | undefined {
      if (!session) return undefined;
      const entry = entryReader(session, name)() ?? inAnotherLanguage(session, name);
      return entry && markStored(entry.value as T, entry.savedAt);
    },

    /** Changes a copy after a write. It stays as old as it was. */
    amendCopy<T>(
      session: string | null | undefined,
      name: string,
      change: (body: T) => void,
    ): void {
      const entry = session ? entryReader(session, name)() : undefined;
      if (!entry) return;
      change(entry.value as T);
      put(name, entry);
    },

    /** Removes the copies that are not wanted any more. Of a workout's copy the owner is known too. */
    forgetReads(isUnwanted: (name: string, owner?: string) => boolean): void {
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
    handOverReads(from: string, to: string): void {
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

    clearOfflineReads(): void {
      invalidateReadFreshness();
      try {
        store().clear();
      } catch {
        // What is left is encrypted and answers to no other session.
      }
    },

    async offlineRead<T = unknown>(
      session: string,
      name: string,
      fetch: OfflineFetch<T>,
      isSameSession: () => Promise<boolean>,
      onCached?: (body: T) => void,
      {
        staleTime = 0,
        patience,
        accepts,
        force,
        standIn = true,
        signal,
        shorten,
      }: OfflineReadOptions = {},
    ): Promise<T> {
      if (signal?.aborted) throw abortedRead();
      const copy = entryReader(session, name, accepts);
      const entry = force && !onCached ? undefined : copy();
      const { revision } = freshness;
      const isCurrent = entry !== undefined && knowsLastWrite(name, entry);
      const fresh = isCurrent && isFresh(entry, staleTime);

      if (onCached && entry && (await isSameSession())) {
        onCached((fresh ? entry.value : markStored(entry.value, entry.savedAt)) as T);
      }
      if (fresh && !force) {
        if (!(await isSameSession())) throw sessionChanged();
        // Something may have been written while the session was looked up.
        if (revision === freshness.revision) return entry.value as T;
      }

      const answer = ask({ session, name, fetch, isSameSession, shorten }, signal);
      if (force || !standIn) return answer;
      try {
        return await (isCurrent && patience ? within(patience, answer) : answer);
      } catch (failure) {
        const status = getHttpStatus(failure);
        if (isCancelledRead(failure) || (status !== undefined && status < 500)) throw failure;
        if (!(await isSameSession())) return answer;
        const kept = copy() ?? inAnotherLanguage(session, name, accepts);
        return kept ? markStored(kept.value as T, kept.savedAt) : answer;
      }
    },
  };
}

/** The answer, if it comes in time. It may still come afterwards, for the next reader. */
function within<T>(patience: number, answer: Promise<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('No answer yet')), patience);
    answer.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}

/** The store of all copies, which a sign-out empties. */
export const openCopies = (): SyncStore => openSyncStore('xelto-offline-reads-v1');

export const {
  offlineRead,
  readOffline,
  amendCopy,
  forgetReads,
  handOverReads,
  clearOfflineReads,
  readFreshness,
  invalidateReadFreshness,
  rememberWrite,
} = createOfflineCopies({ openStore: openCopies });
