import { isRefused } from '#/backend/http/errors';
import { createHeld } from '#/backend/store/held';
import { phoneDay } from '#/locale/serverDay';

export interface HomeFeedState<Value> {
  /** What the home shows. */
  value?: Value;
  /** There is an answer, if only that there is nothing. */
  loaded: boolean;
  loading: boolean;
  /** The user pulled the page down and waits for it. */
  refreshing: boolean;
  error?: unknown;
  /** The cards' `refreshKey`: rises when they have to read again what they load themselves. */
  revision: number;
}

interface HomeFeedOptions<Value> {
  /**
   * Fails where only an old copy is to be had: that is no news. `keepPart` takes what is worth showing
   * although the rest of it has failed.
   */
  read: (force: boolean, keepPart: (part: Value) => void) => Promise<Value | undefined>;
  /** What the phone has kept, to begin with. */
  kept?: Value;
  isSame?: (one: Value | undefined, other: Value | undefined) => boolean;
  now?: () => number;
}

interface HomeLoadOptions {
  pull?: boolean;
  /** Something has changed, so only the server knows. */
  invalidate?: boolean;
}

const FRESH_MS = 30_000;

/**
 * Keeps what a home shows up to date, with as few requests as that takes: every reason to load comes
 * here. One load runs at a time; what must reach the server meanwhile follows it once.
 */
export function createHomeFeed<Value>({
  read,
  kept,
  isSame = Object.is,
  now = Date.now,
}: HomeFeedOptions<Value>) {
  const today = () => phoneDay(new Date(now()));
  const state = createHeld<HomeFeedState<Value>>({
    value: kept,
    loaded: kept !== undefined,
    loading: false,
    refreshing: false,
    revision: 0,
  });
  let stopped = false;
  let focused = false;
  /** The changes that the load under way settles, and the day it is about. */
  let underWay: { changes: number; day: string } | undefined;
  let queued: HomeLoadOptions | undefined;
  let last: { at: number; day: string } | undefined;
  /** Counts the changes told so far; a load settles those from before it began. */
  let changes = 0;
  let settled = 0;

  const set = (next: Partial<HomeFeedState<Value>>) => state.set({ ...state.get(), ...next });

  function isDue(): boolean {
    if (!last || changes !== settled || last.day !== today()) return true;
    const age = now() - last.at;
    // Before 0 the clock was set back.
    return age < 0 || age >= FRESH_MS;
  }

  async function load({ pull = false, invalidate = false }: HomeLoadOptions = {}): Promise<void> {
    const forced = pull || invalidate;
    if (stopped || !(forced || isDue())) return;
    if (underWay) {
      const isPast = underWay.changes !== changes || underWay.day !== today();
      if (forced || isPast) queued = { pull: pull || queued?.pull, invalidate: true };
      if (pull) set({ refreshing: true });
      return;
    }
    const asked = { changes, day: today() };
    underWay = asked;
    const renews = forced || changes !== settled || (last !== undefined && last.day !== asked.day);
    set({ loading: true, refreshing: pull, error: undefined });
    let part: Value | undefined;
    const shown = (value: Value | undefined, readsCards = renews) => {
      const before = state.get();
      const isNew = before.loaded && (readsCards || !isSame(before.value, value));
      return { value, loaded: true, revision: before.revision + (isNew ? 1 : 0) };
    };
    try {
      const value = await read(renews, (known) => {
        part = known;
      });
      if (stopped) return;
      // What the phone has just kept needn't be read twice at a start. Later the cards' own data may
      // be others even if the home says the same.
      set(shown(value, renews || last !== undefined));
      last = { at: now(), day: asked.day };
      settled = asked.changes;
    } catch (error) {
      if (stopped) return;
      const gone = isRefused(error);
      // What the cards read themselves may well come.
      const { loaded, value } = state.get();
      const next = loaded || part !== undefined ? shown(part ?? value) : undefined;
      set({ error, ...next, ...(gone && { value: undefined, loaded: false }) });
    } finally {
      underWay = undefined;
      const next = queued;
      queued = undefined;
      if (!stopped) {
        if (next && focused) void load(next);
        else set({ loading: false, refreshing: false });
      }
    }
  }

  return {
    getState: state.get,
    subscribe: state.subscribe,
    load,
    /** The screen is in front: whatever is old by now is loaded again. */
    focus(): void {
      focused = true;
      void load();
    },
    blur(): void {
      focused = false;
    },
    /** The athlete's data changed; while the screen is hidden, that waits. */
    noteChange(): void {
      changes += 1;
    },
    /** Loads what was changed, or what another screen asks for, if somebody is looking. */
    renew(): void {
      if (focused) void load({ invalidate: true });
    },
    stop(): void {
      stopped = true;
    },
  };
}

export type HomeFeed<Value> = ReturnType<typeof createHomeFeed<Value>>;
