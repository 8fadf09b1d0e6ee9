import {
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react';
import { useToday } from '#/backend/services/appReturn';
import { getState } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { useLocale } from '#/locale/useLocale';
import { useAppReturn, useSaves } from '#/shell/requests/useSignals';
import { type CalendarFeed, createCalendarFeed } from './calendarFeed';
import type { useShownAthlete } from './useShownAthlete';

interface CalendarDataInput {
  shown: ReturnType<typeof useShownAthlete>;
  selectedDateKey: string;
  /** What the screen was given by one that changed something: it names the save. */
  change?: unknown;
  /** Told of a failure while there are days to look at. */
  onError: (failure: unknown) => void;
}

/** The days around the selected one, loaded anew whenever they may have changed. */
export function useCalendarData({ shown, selectedDateKey, change, onError }: CalendarDataInput) {
  const { userId, athleteId, isAlone } = shown;
  const feed = useFeed(userId, athleteId);
  const { items, refreshing, ...state } = useSyncExternalStore(feed.subscribe, feed.getState);
  const error = state.error ?? shown.error;

  // Before the first drawing is seen: the phone's own copy needn't wait for anything.
  useLayoutEffect(() => feed.open(), [feed]);
  useLayoutEffect(() => feed.show(selectedDateKey), [feed, selectedDateKey]);

  useSaves(athleteId, feed.reload);
  useAppReturn(feed.lookAgain);
  useNewDay(feed.lookAgain);
  useChange(feed, change);

  const tell = useEffectEvent(() => {
    if (items.length > 0) onError(error);
  });
  useEffect(() => {
    if (error) tell();
  }, [error]);

  return {
    items,
    error,
    loading: userId !== undefined && items.length === 0 && !error && !isAlone,
    refreshing,
    refresh: (dateKey?: string): Promise<void> =>
      athleteId === undefined ? shown.retry() : feed.refresh(dateKey),
    ensureMonth: feed.ensureMonth,
  };
}

/** A feed of its own for each athlete, also for one who was shown before, and for each language. */
function useFeed(userId: Id | undefined, athleteId: number | undefined): CalendarFeed {
  const { locale } = useLocale();
  const scope = `${userId}:${athleteId}:${locale}`;
  const [held, setHeld] = useState(() => ({ scope, feed: createCalendarFeed(athleteId) }));
  if (held.scope !== scope) setHeld({ scope, feed: createCalendarFeed(athleteId) });
  return held.feed;
}

/** Calls back when another day has begun: nobody has asked yet what the server knows of it. */
function useNewDay(onNewDay: () => void): void {
  const today = useToday();
  const seen = useRef(today);
  const tell = useEffectEvent(onNewDay);
  useEffect(() => {
    if (seen.current === today) return;
    seen.current = today;
    tell();
  }, [today]);
}

/** Loads anew for a change that no save has announced. */
function useChange(feed: CalendarFeed, change: unknown): void {
  const seen = useRef({ feed, change });
  useEffect(() => {
    const before = seen.current;
    seen.current = { feed, change };
    const isNew = before.feed === feed && before.change !== change;
    if (isNew && change !== getState().refresh) feed.reload();
  }, [feed, change]);
}
