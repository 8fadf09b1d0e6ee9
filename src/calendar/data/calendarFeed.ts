import { isCancelledRead } from '#/backend/http/readCache';
import { subscribeSavedWorkouts } from '#/backend/services/savedWorkouts';
import { getHttpStatus } from '#/backend/session/authSession';
import { createHeld } from '#/backend/store/held';
import type { CalendarDayItem } from '#/backend/types';
import type { CalendarMonth } from '#/locale/dayNumbers';
import { usesJalali } from '#/locale/translate';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { todayDateKey } from '../days/dayKeys';
import { CalendarMonths } from './CalendarMonths';
import { calendarVisibleMonths, distinctMonths, gregorianMonthSpan } from './months';
import { storeShownDays } from './shownDays';

/** How long the server is left alone after it said that it was asked too often. */
const PAUSE_MS = 60_000;

interface CalendarFeedState {
  items: CalendarDayItem[];
  /** Why the last load failed; nothing once another one has begun. */
  error?: unknown;
  /** The user asked for new days and waits for them. */
  refreshing: boolean;
}

/** Why a load wasn't even tried: the athlete may not be seen, or the server needs a rest. */
const SKIPPED = new Error('The calendar is not loading');

/** The phone's copies answered in place of the server. */
const notReached = () => Object.assign(new Error('Network error'), { code: 'ERR_NETWORK' });

const ignored = () => undefined;

/** Does something once, however many ask for it at a time. */
function createSoon(work: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const stop = () => {
    clearTimeout(timer);
    timer = undefined;
  };
  const start = () => {
    timer ??= setTimeout(() => {
      stop();
      work();
    });
  };
  return { start, stop };
}

/**
 * What the calendar shows of one athlete, and when it is loaded again. Nobody takes it over for
 * another athlete: its late answers can never be shown in the wrong place.
 */
export function createCalendarFeed(athleteId: number | undefined) {
  const state = createHeld<CalendarFeedState>({ items: [], refreshing: false });
  let open = false;
  let forbidden = false;
  let pause: ReturnType<typeof setTimeout> | undefined;
  let refreshes = 0;
  let changes = 0;
  let shownDay = todayDateKey();

  const isCurrent = () => open && !forbidden;

  const change = (part: Partial<CalendarFeedState>) => state.set({ ...state.get(), ...part });

  function publish(items: CalendarDayItem[]): void {
    change({ items });
    storeShownDays(athleteId, items);
  }

  const noMonths = () => new CalendarMonths(athleteId ?? 0, publish, isCurrent);
  let months = noMonths();

  /** What the day and its week need, and what else is on the screen already. */
  function monthsInView(): CalendarMonth[] {
    const around = usesJalali() ? [] : gregorianMonthSpan(shownDay);
    const others = [...around, ...calendarVisibleMonths(todayDateKey())];
    const known = others.filter((month) => months.knows(month));
    return distinctMonths([...calendarVisibleMonths(shownDay), ...known]);
  }

  function outdate(): void {
    changes += 1;
    months.invalidate();
  }

  async function report(failure: unknown): Promise<void> {
    if (!isCurrent() || isCancelledRead(failure)) return;
    if ((await leaveEndedSession(failure)) || !isCurrent()) return;
    const status = getHttpStatus(failure);
    if (status === 403) {
      forbidden = true;
      publish([]);
    }
    if (status === 429) {
      pause ??= setTimeout(() => {
        pause = undefined;
        void load(monthsInView(), true).catch(ignored);
      }, PAUSE_MS);
    }
    change({ error: failure });
  }

  /** Fails when the months are not loaded afterwards, but only once the failure was reported. */
  async function load(wanted: CalendarMonth[], force = false): Promise<void> {
    const missing = force ? wanted : wanted.filter((month) => !months.has(month));
    if (missing.length === 0) return;
    if (!isCurrent() || pause) throw SKIPPED;
    if (state.get().error) change({ error: undefined });
    try {
      await Promise.all(missing.map((month) => months.load(month, force)));
    } catch (failure) {
      await report(failure);
      throw failure;
    }
  }

  const loadAnew = (force: boolean) =>
    createSoon(() => {
      outdate();
      void load(monthsInView(), force).catch(ignored);
    });
  const afterSave = loadAnew(true);
  const afterAbsence = loadAnew(false);

  return {
    getState: state.get,
    subscribe: state.subscribe,

    /** Until it is opened, and after the returned function was called, nothing is loaded. */
    open(): () => void {
      open = athleteId !== undefined;
      const stop = subscribeSavedWorkouts((id, saved) => months.showSaved(id, saved));
      return () => {
        stop();
        open = false;
        clearTimeout(pause);
        pause = undefined;
        afterSave.stop();
        afterAbsence.stop();
      };
    },

    /** The user looks at this day. */
    show(dateKey: string): void {
      shownDay = dateKey;
      void load(calendarVisibleMonths(dateKey)).catch(ignored);
    },

    ensureMonth: (month: CalendarMonth): Promise<void> => load([month]),

    /** Something was saved. */
    reload: afterSave.start,

    /** The days may have changed while nobody looked, or another one has begun. */
    lookAgain: afterAbsence.start,

    /** The user asks for new days; ends when they are there, or the failure is. */
    async refresh(dateKey = shownDay): Promise<void> {
      refreshes += 1;
      change({ refreshing: true });
      if (forbidden) {
        // Somebody may have been let in again since.
        forbidden = false;
        months = noMonths();
      }
      outdate();
      const began = changes;
      const wanted = distinctMonths([...calendarVisibleMonths(dateKey), ...monthsInView()]);
      await load(wanted, true).catch(ignored);
      refreshes -= 1;
      const isOld = began === changes && wanted.some((month) => !months.has(month));
      const error = state.get().error ?? (isOld && isCurrent() ? notReached() : undefined);
      change({ refreshing: refreshes > 0, error });
    },
  };
}

export type CalendarFeed = ReturnType<typeof createCalendarFeed>;
