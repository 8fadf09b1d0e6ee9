/*
 * Drives useCalendarData together with useShownAthlete through the real store, while the API is
 * replaced by spies. Calls for calendar days collect in the shared requests list in the order they
 * were made and stay open until a test answers or fails them, so late and crossed answers can be
 * staged. Time stands still unless a test moves it with pass, which also lets pending promises and
 * renders finish.
 */
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import * as offline from '#/backend/storage/offlineReads';
import {
  GET_ATHLETE,
  GET_ME,
  GET_PROFILE,
  resetAthlete,
  resetAthletes,
} from '#/backend/store/actions';
import { noteSaved } from '#/backend/store/saved';
import { dispatch } from '#/backend/store/store';
import type { Answer, CalendarDayExtra, User } from '#/backend/types';
import { useCalendarData } from './useCalendarData';
import { useShownAthlete } from './useShownAthlete';

interface Request {
  athlete: number;
  /** The Gregorian date on which the month begins. */
  start: string;
  /**
   * False also when the caller gave no options.
   */
  force: boolean;
  answer: (title: string) => Promise<void>;
  fail: (status: number) => Promise<void>;
}

let requests: Request[];
/**
 * The async form of the timer call lets promise callbacks run between timers, and act applies the
 * renders they cause. With no argument it only settles what is already due.
 */
const pass = (ms = 0): Promise<void> =>
  act(async () => void (await vi.advanceTimersByTimeAsync(ms)));

beforeEach(() => {
  // 10 Mehr 1403
  vi.useFakeTimers({ now: new Date(2024, 9, 1, 12) });
  requests = [];
  vi.spyOn(ApiService, 'getCalenderEvents').mockImplementation((id, start, _end, options) => {
    const { promise, resolve, reject } = Promise.withResolvers<Answer<CalendarDayExtra[]>>();
    requests.push({
      athlete: Number(id),
      start,
      force: options?.force ?? false,
      answer(title) {
        // The single entry names no day, so monthDays takes the list as being in order and puts
        // the workout on the month's first day; the other days stay empty.
        resolve({ data: [{ workouts: [{ id: 7, title }] }] });
        return pass();
      },
      fail(status) {
        reject(Object.assign(new Error('refused'), { status, response: { status } }));
        return pass();
      },
    });
    return promise;
  });
  // These never settle, so the signed-in user and the athletes come only from what a test
  // dispatches.
  vi.spyOn(ApiService, 'getMe').mockReturnValue(new Promise(() => {}));
  vi.spyOn(ApiService, 'getAthletes').mockReturnValue(new Promise(() => {}));
  vi.spyOn(ApiService, 'getNotification').mockReturnValue(new Promise(() => {}));
  vi.spyOn(ApiService, 'getCoachNotifications').mockReturnValue(new Promise(() => {}));
});
afterEach(async () => {
  // Unmounting closes the feed and stops its timers while the fake clock that made them is still
  // in place.
  cleanup();
  vi.useRealTimers();
  await resetAthlete(dispatch);
  await resetAthletes(dispatch);
});

/**
 * Runs before the hook is rendered and so needs no act, unlike select.
 */
const signIn = (user: User) => dispatch({ type: GET_ME, payload: { user } });
const select = (id: number) => act(() => dispatch({ type: GET_ATHLETE, payload: { id } }));
const athlete = { id: 3, role: 'athlete' };
const coach = { id: 1, role: 'coach' };

const onError = vi.fn();
const open = (day = '1403/7/10') =>
  renderHook(
    (props: { day: string; change?: number }) => {
      const shown = useShownAthlete();
      const { day: selectedDateKey, change } = props;
      return useCalendarData({ shown, selectedDateKey, change, onError });
    },
    { initialProps: { day } as { day: string; change?: number } },
  );
type Calendar = ReturnType<typeof open>['result'];
const titles = ({ current }: Calendar) =>
  current.items.flatMap(({ extra }) => extra?.workouts?.map(({ title }) => title) ?? []);

// Each change of athlete creates a new feed, even on returning to athlete 3. The first and third
// requests carry the same id, so only the separate feeds keep the late answer out.
test('an athlete shown twice does not get back what was asked for the first time', async () => {
  signIn(coach);
  const { result } = open();
  for (const id of [3, 4, 3]) select(id);
  expect(requests.map((request) => request.athlete)).toEqual([3, 4, 3]);
  await requests[2]?.answer('new');
  await requests[0]?.answer('old');
  await requests[1]?.answer('another’s');
  expect(titles(result)).toEqual(['new']);
});

test('a save loads what is seen once, and the other months when they are looked at', async () => {
  signIn(athlete);
  const { result, rerender } = open('1403/8/10');
  await requests[0]?.answer('Aban');
  rerender({ day: '1403/7/10' });
  await requests[1]?.answer('Mehr');
  rerender({ day: '1403/9/10' });
  await requests[2]?.answer('Azar');

  // The save reaches the feed through useSaves, and its number comes back as the change prop. Both
  // together must still load each month in view once.
  let change = 0;
  act(() => {
    change = noteSaved(3);
  });
  rerender({ day: '1403/9/10', change });
  await pass(5);
  // Azar is looked at, and today in Mehr stands above it.
  expect(requests.slice(3)).toMatchObject([
    { start: '2024-11-21', force: true },
    { start: '2024-09-22', force: true },
  ]);
  // Outdated days stay on the screen while their replacements are awaited, and only an explicit
  // refresh sets refreshing.
  expect(titles(result)).toEqual(['Mehr', 'Aban', 'Azar']);
  expect([result.current.loading, result.current.refreshing]).toEqual([false, false]);
  // Aban was outdated by the save but was out of view, so showing it finds it missing and asks
  // without force.
  rerender({ day: '1403/8/10', change });
  expect(requests[5]).toMatchObject({ start: '2024-10-22', force: false });

  // 12 is not the store's latest save number, so useChange has to reload by itself. The open
  // request for Aban was sent before this change, hence the month must be asked for again with
  // force.
  rerender({ day: '1403/8/10', change: 12 });
  await pass();
  await requests[5]?.answer('Aban');
  expect(requests.slice(6).some(({ start, force }) => force && start === '2024-10-22')).toBe(true);
});

test('the next day is asked for when it begins', async () => {
  signIn(athlete);
  const { result } = open();
  await requests[0]?.answer('yesterday');
  // Twelve hours from noon reach midnight; the short pass after it runs the timer that lookAgain
  // starts.
  await pass(12 * 3_600_000);
  await pass(5);
  await requests[1]?.answer('today');
  expect(titles(result)).toEqual(['today']);
});

test('a server that was asked too often is left alone for a minute', async () => {
  signIn(athlete);
  const { result } = open();
  await requests[0]?.fail(429);
  expect(result.current.loading).toBe(false);
  // During the pause load throws before it sends anything or clears the error. refresh swallows
  // that, whereas ensureMonth passes the rejection to its caller.
  await act(() => result.current.refresh());
  await expect(result.current.ensureMonth({ year: 1403, month: 8 })).rejects.toThrow();
  expect(result.current.error).toMatchObject({ status: 429 });
  expect(requests).toHaveLength(1);
  await pass(60_000);
  // The retry clears the error as it begins, and with no days yet the calendar counts as loading
  // again. onError stays silent throughout because there were never days to look at beside the
  // failure.
  expect(result.current.error).toBeUndefined();
  expect(result.current.loading).toBe(true);
  await requests[1]?.answer('at last');
  expect(titles(result)).toEqual(['at last']);
  expect(onError).not.toHaveBeenCalled();
});

test('days that may no longer be seen are taken away; any other failure leaves them', async () => {
  signIn(athlete);
  const { result } = open();
  await requests[0]?.answer('mine');
  const refresh = () => act(() => void result.current.refresh());
  refresh();
  expect(result.current.refreshing).toBe(true);
  await requests[1]?.fail(500);
  expect(onError).toHaveBeenCalledTimes(1);
  expect(titles(result)).toEqual(['mine']);

  // The phone's own copy answers while the server can't be reached.
  const copy = vi.spyOn(offline, 'isStoredCopy').mockReturnValue(true);
  refresh();
  await requests[2]?.answer('old');
  copy.mockRestore();
  // The load itself succeeds here, but the month still doesn't count as loaded, which refresh
  // turns into a network error.
  expect(onError).toHaveBeenLastCalledWith(expect.objectContaining({ code: 'ERR_NETWORK' }));
  expect(titles(result)).toEqual(['mine']);

  refresh();
  await requests[3]?.fail(403);
  // After a 403 the feed skips loads that a save sets off, so the count stays at four.
  act(() => void noteSaved(3));
  await pass(5);
  expect(requests).toHaveLength(4);
  expect(result.current).toMatchObject({ items: [], error: { status: 403 }, refreshing: false });
  // Whoever tries again may have been let in since.
  refresh();
  await requests[4]?.answer('mine');
  expect([titles(result), result.current.error]).toEqual([['mine'], undefined]);
});

test('a coach first sees the athlete who trained last', async () => {
  signIn(coach);
  const { result } = open();
  expect(result.current.loading).toBe(true);
  expect(ApiService.getAthletes).toHaveBeenCalledTimes(1);
  act(() => dispatch({ type: GET_PROFILE, payload: { athletes: [] } }));
  expect(result.current.loading).toBe(false);
  // Athlete 4 comes first but has no upload time, so choosing 5 can't be a matter of list order.
  const athletes = [{ id: 4 }, { id: 5, last_workout_uploaded_at: '2024-03-01 09:00:00' }];
  act(() => dispatch({ type: GET_PROFILE, payload: { athletes } }));
  expect(requests.map((request) => request.athlete)).toEqual([5]);
});
