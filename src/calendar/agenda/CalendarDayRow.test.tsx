/*
 * Renders single agenda days and checks what they show and offer: the change at midnight, the
 * rights to edit, entries that cannot be drawn, emptied metrics and a failed tick. The store and
 * the locale are shared by the whole module and are not reset between tests, so a test sets the
 * user or the language it depends on. The hosts are partial objects, cast to the full type, with
 * just the fields that the rendered path reads.
 */
import { act, cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { subscribeAthleteData } from '#/backend/services/changeBus';
import { GET_ATHLETE, GET_ME, GET_PROFILE } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import type { CalendarDayExtra } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale, t } from '#/locale/translate';
import * as toaster from '#/shell/chrome/Toaster';
import type { AgendaHost } from './agendaHost';
import { CalendarDayRow } from './CalendarDayRow';

// The expectations compare translated words, so the texts have to be there before the first test
// runs.
await loadAllTexts();
afterEach(() => {
  cleanup();
  // Done here rather than at the end of the midnight test, so that a failure in it does not leave
  // the fake clock to the tests that follow.
  vi.useRealTimers();
});

test('an open calendar moves on at midnight, with its races and workouts', async () => {
  setRuntimeLocale('en');
  // Must come before rendering, since the rows take their first idea of today from this clock.
  // Months count from 0, so 4 is May.
  vi.useFakeTimers({ now: new Date(2026, 4, 10, 23, 59) });
  const host = { themeMode: 'light', userId: 7 } as AgendaHost;
  // 20 Ordibehesht 1405 is 10 May 2026.
  const days = [20, 21].map((day) => ({
    year: 1405,
    month: 2,
    day,
    dayOfWeek: 0,
    extra: {
      events: [{ id: day, name: 'Race' }],
      workouts: [{ id: day, title: 'Run', total_time_planned: 3600 }],
    },
  }));
  const rows = await act(async () =>
    days.map((item) => render(<CalendarDayRow item={item} selected={false} host={host} />)),
  );
  // A function, because the text has to be read again after the clock has moved. The matches come
  // in the order of the page: first the badge of the day, then its race, then its workout.
  const said = () =>
    rows.map(({ container }) =>
      container.textContent.match(/Today|\d days? to go|Not reported|No result recorded/g),
    );
  expect(said()).toEqual([['Today', 'Today'], ['1 day to go']]);
  // These 60 seconds lead from 23:59 to exactly 00:00. Nothing is rendered again by the test, so
  // the rows have to notice the new day themselves.
  await act(async () => void vi.advanceTimersByTime(60_000));
  expect(said()).toEqual([
    ['Not reported', 'No result recorded'],
    ['Today', 'Today'],
  ]);
});

test('only who may change an entry is offered what can be done with it', async () => {
  setRuntimeLocale('en');
  // One mock stands for both ways of navigating, so its last call is found whichever of them was
  // used.
  const go = vi.fn();
  const host = {
    themeMode: 'light',
    userId: 7,
    navigation: { navigate: go, dispatch: go },
  } as unknown as AgendaHost;
  const structure = { structure: [{ type: 'step', steps: [{ length: { value: 60 } }] }] };
  const item = {
    year: 1405,
    month: 2,
    day: 20,
    dayOfWeek: 0,
    extra: {
      events: [{ id: 3, name: 'Race' }],
      healthDocuments: [{ id: 4 }],
      workouts: [{ id: 5, user_id: 7, title: 'Hills', structure }],
    },
  };
  // Signs in a coach who looks at athlete 7 as an assistant, with the editing rights on or off. It
  // returns how many buttons there are for more options, for adding and for playing, and then the
  // route that a press on the race led to.
  const show = async (allowed: boolean) => {
    const rights = { edit_events: allowed, edit_workouts: allowed };
    const assistant_permissions = { view: true, ...rights };
    const athlete = { id: 7, coaching_relationship: 'assistant', assistant_permissions };
    dispatch({ type: GET_ME, payload: { user: { id: 2, role: 'coach' } } });
    dispatch({ type: GET_PROFILE, payload: { athletes: [athlete] } });
    dispatch({ type: GET_ATHLETE, payload: athlete });
    await act(async () => render(<CalendarDayRow item={item} selected={false} host={host} />));
    await act(async () => screen.getByRole('button', { name: /^Event: Race/ }).click());
    // The queryAll form gives an empty list when nothing matches, so an absent button counts as 0
    // instead of throwing.
    const named = (name: string | RegExp) => screen.queryAllByRole('button', { name }).length;
    const play = [t('structuredWorkout.play'), t('calendar.agenda.start')].map(
      (action) => `${action}, Hills`,
    );
    const counts = [/^More options, /, /^Add to/, new RegExp(play.join('|'))].map(named);
    // This helper runs twice in one test and the queries search the whole document, so a row left
    // standing would be counted again.
    cleanup();
    return [...counts, go.mock.lastCall?.[0]];
  };
  // Anybody may comment on the workout.
  expect(await show(false)).toEqual([1, 0, 0, 'event']);
  // The three are the race, the health document and the workout. The race now opens its form
  // instead of its page.
  expect(await show(true)).toEqual([3, 1, 1, 'eventForm']);
});

test('an entry that cannot be drawn leaves the others of its day', async () => {
  setRuntimeLocale('en');
  // React reports errors that a boundary has caught on the console; here they are expected.
  vi.spyOn(console, 'error').mockReturnValue();
  // The first entry has objects where texts belong, which React refuses to draw. The second is
  // sound and carries the name in three fields, because notes, events and documents do not share
  // one field for it.
  const entries = (name: string) => [
    {
      id: 1,
      unique_code: '1',
      title: {},
      name: {},
      original_filename: {},
      metrics: [{ value: {} }],
    },
    { id: 2, unique_code: '2', title: name, name, original_filename: name },
  ];
  const extra = {
    notes: entries('A note'),
    events: entries('A race'),
    healthDocuments: entries('A report'),
    workouts: [{ id: 3, title: 'A run' }],
  } as unknown as CalendarDayExtra;
  const item = { year: 1405, month: 2, day: 20, dayOfWeek: 0, extra };
  const host = { themeMode: 'light', userId: 7 } as AgendaHost;
  const { container } = await act(async () =>
    render(<CalendarDayRow item={item} selected={false} host={host} />),
  );
  for (const name of ['A note', 'A race', 'A report', 'A run']) {
    expect(container.textContent).toContain(name);
  }
});

test('a metric that was emptied has no value', async () => {
  setRuntimeLocale('en');
  const host = { themeMode: 'light', userId: 7 } as AgendaHost;
  // The value is the word null as a text, which a plain check for null would let through as
  // something to show.
  const extra = { userMetrics: [{ unique_code: 'a', metric_type_name: 'Weight', value: 'null' }] };
  const item = { year: 1405, month: 2, day: 20, dayOfWeek: 0, extra };
  await act(async () => render(<CalendarDayRow item={item} selected={false} host={host} />));
  // The end of the pattern matters: after the dash there may be neither the word nor a unit.
  expect(screen.getByRole('button', { name: /^Weight/ }).textContent).toMatch(/Weight—$/);
});

// A proxy that refuses everything for a while would refuse the days, too, and take them off the screen.
test.each([
  ['is gone has', 404, 1],
  ['is refused doesn’t have', 403, 0],
])('a tick on a workout that %s the days read anew', async (_, status, times) => {
  setRuntimeLocale('en');
  // Needed because an earlier test signs in a coach, and the store keeps that user.
  dispatch({ type: GET_ME, payload: { user: { id: 7, role: 'athlete' } } });
  const refusal = new ApiError('No', '/workout/5', { status });
  vi.spyOn(ApiService, 'getWorkoutDay').mockRejectedValue(refusal);
  const toast = vi.spyOn(toaster, 'Toaster').mockReturnValue(undefined);
  // The spy may still hold the call from the previous row of the table, and the test below expects
  // exactly one.
  toast.mockClear();
  const readAnew = vi.fn();
  const stop = subscribeAthleteData(7, readAnew);
  const host = { themeMode: 'light', userId: 7 } as AgendaHost;
  const extra = { workouts: [{ id: 5, user_id: 7, title: 'Hills' }] };
  const item = { year: 1405, month: 2, day: 20, dayOfWeek: 0, extra };
  await act(async () => render(<CalendarDayRow item={item} selected={false} host={host} />));
  await act(async () => screen.getByRole('checkbox', { name: /Hills/ }).click());
  // The error handler raises the toast and tells of the change in one go, without waiting in
  // between. Once the toast is seen the count is final, so the 0 for a refusal is not merely a
  // count taken too early.
  await vi.waitFor(() => expect(toast).toHaveBeenCalledOnce());
  expect(readAnew).toHaveBeenCalledTimes(times);
  stop();
});
