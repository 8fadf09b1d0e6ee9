import type { SyncStore } from '#/platform/kv';
import type { Verdict } from '../http/acceptedBody';
import { getHttpStatus, isRefused } from '../http/errors';
import { abortedRead, isCancelledRead, type SharedRead, shareRead } from '../http/sharedRead';
import { createCopyStore, type KeptAnswer, openCopies } from './copyStore';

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

/** Asks the server. The signal ends with the last reader. */
type OfflineFetch<T> = (signal: AbortSignal) => Promise<T>;

interface OfflineRead<T> {
  session: string;
  name: string;
  fetch: OfflineFetch<T>;
  isSameSession: () => Promise<boolean>;
  shorten?: (body: unknown) => unknown;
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

/** Copies of server answers on the phone, each for the session that read it. */
export function createOfflineCopies({
  openStore,
  now = Date.now,
}: {
  openStore: () => SyncStore;
  now?: () => number;
}) {
  const copies = createCopyStore(openStore);
  const freshness: ReadFreshness = { revision: 0, invalidAfter: 0 };
  /** The revision at which this process saved a copy; those of earlier runs count as revision 0. */
  const savedAtRevision = new Map<string, number>();
  const underWay = new Map<string, SharedRead<unknown>>();

  function keep({ session, name, shorten }: OfflineRead<unknown>, value: unknown): void {
    const { revision } = freshness;
    const savedAt = now();
    const save = (body: unknown) => copies.save(session, name, body, savedAt);
    const isKept = save(value) || (shorten && save(shorten(value)));
    if (isKept) savedAtRevision.set(name, revision);
  }

  function knowsLastWrite(name: string, entry: KeptAnswer): boolean {
    const savedAt = savedAtRevision.get(name);
    if ((savedAt ?? 0) !== freshness.revision) return false;
    return savedAt !== undefined || !copies.isOutdated(entry);
  }

  function isFresh(entry: KeptAnswer, staleTime: number): boolean {
    // A copy from the future was saved before the clock was set back.
    const age = now() - entry.savedAt;
    return age >= 0 && age < staleTime;
  }

  const rememberWrite = () => copies.rememberWrite(now());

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
        if (isRefused(failure) && revision === freshness.revision) copies.remove(session, name);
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
      const entry = copies.reader(session, name)() ?? copies.inAnotherLanguage(session, name);
      return entry && markStored(entry.value as T, entry.savedAt);
    },

    /** Changes a copy after a write. It stays as old as it was. */
    amendCopy<T>(
      session: string | null | undefined,
      name: string,
      change: (body: T) => void,
    ): void {
      const entry = session && copies.reader(session, name)();
      if (!entry) return;
      change(entry.value as T);
      copies.save(session, name, entry.value, entry.savedAt);
    },

    forgetReads: copies.forget,

    handOverReads: copies.handOver,

    clearOfflineReads(): void {
      invalidateReadFreshness();
      copies.clear();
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
      const copy = copies.reader(session, name, accepts);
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
        const kept = copy() ?? copies.inAnotherLanguage(session, name, accepts);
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
