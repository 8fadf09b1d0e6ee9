import { monotonicNow } from '#/platform/device';
import type { HttpResponse } from './client';
import { getHttpStatus } from './errors';
import { abortedRead, type SharedRead, shareRead } from './sharedRead';

export { abortedRead, isCancelledRead } from './sharedRead';

export interface ReadResourceOptions<T> {
  /** Ends this caller's wait; the request itself ends with its last reader. */
  signal?: AbortSignal;
  /** Asks the server even when the kept answer is still fresh. */
  force?: boolean;
  /** Milliseconds for which a kept answer is fresh; none by default. */
  staleTime?: number;
  /** Gets the kept answer of any age, before the fresh one. */
  onCached?: (value: T) => void;
}

interface ReadCacheEntry {
  value: unknown;
  /** Bytes of the value's JSON as 16-bit text. */
  size: number;
  /** By a clock that nobody can set. */
  savedAt: number;
}

const MOST_ENTRIES = 80;
const LARGEST_TOTAL = 16_000_000;
const LARGEST_VALUE = 8_000_000;
const DEFAULT_CHART = '/chart/default-chart';

type Text = Pick<HttpResponse, 'length' | 'hasEscapes'>;

const texts = new WeakMap<object, Text>();

/**
 * Notes how long the text was that a value was decoded from, so that keeping the value needn't
 * write megabytes of JSON again just to measure it.
 */
export function noteTextLength<T>(value: T, { length, hasEscapes }: Text): T {
  if (typeof value === 'object' && value !== null) texts.set(value, { length, hasEscapes });
  return value;
}

/** The size of a value, or none when it cannot be written as JSON. */
function sizeOf(value: unknown): number | undefined {
  const noted = typeof value === 'object' && value !== null ? texts.get(value) : undefined;
  // With escapes a server's text is longer than the JSON written here, and never much shorter.
  if (noted && (!noted.hasEscapes || noted.length * 2 <= LARGEST_VALUE)) return noted.length * 2;
  try {
    const text = JSON.stringify(value) as string | undefined;
    return text === undefined ? undefined : text.length * 2;
  } catch {
    return undefined;
  }
}

/** Keeps recent answers for the life of the process and lets overlapping reads share one fetch. */
export function createReadCache(now: () => number = monotonicNow) {
  /** Oldest first, by the last time they were stored or read. */
  const entries = new Map<string, ReadCacheEntry>();
  const underWay = new Map<string, SharedRead<unknown>>();
  let total = 0;

  function drop(key: string): void {
    total -= entries.get(key)?.size ?? 0;
    entries.delete(key);
  }

  function remember(key: string, value: unknown): void {
    const size = sizeOf(value);
    if (size === undefined || size > LARGEST_VALUE) {
      // The older answer may still be shown, but it is no longer the latest.
      const older = entries.get(key);
      if (older) older.savedAt = Number.NEGATIVE_INFINITY;
      return;
    }
    drop(key);
    entries.set(key, { value, size, savedAt: now() });
    total += size;
    for (const oldest of entries.keys()) {
      if (entries.size <= MOST_ENTRIES && total <= LARGEST_TOTAL) break;
      drop(oldest);
    }
  }

  function start<T>(key: string, fetch: (signal: AbortSignal) => Promise<T>): SharedRead<T> {
    // Only the key's current read may change what is kept: an abandoned or invalidated one is late.
    const isCurrent = () => underWay.get(key) === read;
    const read = shareRead<T>(
      async (signal) => {
        try {
          const value = await fetch(signal);
          if (isCurrent()) remember(key, value);
          return value;
        } catch (error) {
          if (isCurrent() && [401, 403, 404].includes(getHttpStatus(error) ?? 0)) drop(key);
          throw error;
        } finally {
          if (isCurrent()) underWay.delete(key);
        }
      },
      () => {
        if (isCurrent()) underWay.delete(key);
      },
    );
    underWay.set(key, read);
    return read;
  }

  return {
    async readResource<T>(
      key: string,
      fetch: (signal: AbortSignal) => Promise<T>,
      { signal, force = false, staleTime = 0, onCached }: ReadResourceOptions<T> = {},
    ): Promise<T> {
      if (signal?.aborted) throw abortedRead();
      const entry = entries.get(key);
      if (entry) {
        entries.delete(key);
        entries.set(key, entry);
        onCached?.(entry.value as T);
        if (!force && now() - entry.savedAt < staleTime) return entry.value as T;
      }
      const read = (underWay.get(key) as SharedRead<T> | undefined) ?? start(key, fetch);
      return read.join(signal);
    },

    /** The kept answer whatever its age. */
    peekReadResource: <T = unknown>(key: string): T | undefined =>
      entries.get(key)?.value as T | undefined,

    /**
     * Drops the kept answers whose keys pass the test. Reads under way are all let go: they
     * answer their callers, but began before whatever made the answers invalid.
     */
    invalidateReadResources(keepDefaultChart = false, test?: (key: string) => boolean): void {
      for (const key of [...entries.keys()]) {
        if (keepDefaultChart && key.endsWith(DEFAULT_CHART)) continue;
        if (!test || test(key)) drop(key);
      }
      underWay.clear();
    },
  };
}

export const { readResource, peekReadResource, invalidateReadResources } = createReadCache();
