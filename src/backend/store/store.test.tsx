/*
 * Checks the reducers through the sequences of actions that are easy to get wrong, and then the
 * live store. The first three groups fold lists of actions with stateAfter, which leaves the
 * shared store alone, and compare the result, often by identity, since an unchanged object is what
 * spares a redraw. The last group dispatches to the shared store itself, so it signs out before
 * each test.
 */
import { act, render } from '@testing-library/react';
import { beforeEach, describe, expect, it } from 'vitest';
import { runSignOutStep } from '#/backend/session/signOutSteps';
import {
  GET_ATHLETE,
  GET_CALENDAR,
  GET_ME,
  GET_NOTIFICATION,
  GET_PROFILE,
  GET_REFRESH,
  GET_WORKOUT,
  GET_WORKOUT_DETAILS,
  NOTIFICATION_ERROR,
  PROFILE_ERROR,
  PROFILE_SAVED,
  RECORDING_UPDATE_PAIRED,
  type StoreAction,
  WORKOUT_READ_STARTED,
} from './actions';
import { initialState, type RootState, rootReducer } from './slices';
import { dispatch, getState, useAppSelector } from './store';

const stateAfter = (actions: StoreAction[], state: RootState = initialState): RootState =>
  actions.reduce(rootReducer, state);

describe('the opened workout', () => {
  // The cast lets a case pass the id as text, as '7'.
  const start = (id: unknown): StoreAction => ({
    type: WORKOUT_READ_STARTED,
    meta: { workoutId: id as number },
  });
  const record = (id: number, title = ''): StoreAction => ({
    type: GET_WORKOUT,
    payload: { workout: { id, title } },
    meta: { workoutId: id },
  });
  const details = (id: number, lap: number): StoreAction => ({
    type: GET_WORKOUT_DETAILS,
    payload: { lap_data: [lap] },
    meta: { workoutId: id },
  });

  // Each case gives the actions in order of arrival, the id that must be shown and the laps that
  // must come with it. Where the laps are left out, the details must be empty.
  it.each([
    ['details after the record', [start(7), record(7), details(7, 1)], 7, [1]],
    ['details before the record', [start(7), details(7, 1), record(7)], 7, [1]],
    ['an id as text', [start('7'), details(7, 1), record(7)], 7, [1]],
    ['a refresh', [start(7), record(7), details(7, 1), start(7), record(7)], 7, [1]],
    [
      'late answers for the workout before',
      [start(7), record(7), start(8), details(8, 2), record(7), details(7, 1), record(8)],
      8,
      [2],
    ],
    [
      'late details while nothing is shown',
      [start(7), start(8), details(8, 2), details(7, 1), record(8)],
      8,
      [2],
    ],
    ['no details of another workout', [start(7), record(7), details(7, 1), start(8), record(8)], 8],
  ])('takes %s', (_, actions, id, laps?) => {
    const { workout } = stateAfter(actions as StoreAction[]);
    // The requested id is compared strictly as a number, so the text '7' must have become 7.
    expect(workout).toEqual({
      _requestedWorkoutId: id,
      workout: { id, title: '', details: laps ? { lap_data: laps } : {} },
    });
  });

  it('stays on show until the next one has arrived', () => {
    const shown = stateAfter([start(7), record(7, 'Long ride'), start(8)]);
    expect(shown.workout?.workout?.title).toBe('Long ride');
  });

  it('is the same record after a refresh, unless that brings something new', () => {
    const shown = stateAfter([start(7), record(7), details(7, 1)]);
    const refreshed = (...refresh: StoreAction[]) => stateAfter(refresh, shown).workout?.workout;
    // toBe compares identity: equal content that is read again must not produce a new object.
    expect(refreshed(start(7), record(7), details(7, 1))).toBe(shown.workout?.workout);
    expect(refreshed(start(7), record(7, 'Hills'))).not.toBe(shown.workout?.workout);
  });
});

describe('notifications', () => {
  const page = (notifications: object, meta: StoreAction['meta'], rest = {}): StoreAction => ({
    type: GET_NOTIFICATION,
    payload: { notifications, ...rest },
    meta: { asCoach: false, ...meta },
  });
  // Item 3 comes again in the second page, under another day and with other text, as when the
  // server's pages shift between two reads.
  const first = page(
    { '2025-03-02': [{ id: 3, text: 'old' }], '2025-03-01': [{ id: 2 }] },
    {},
    { pagination: { next_page: 2 } },
  );
  // Holds what a merge must cope with: a null among the items, an id of 0, which is falsy but
  // valid, and a day without a list.
  const second = page(
    {
      '2025-03-01': [{ id: 3, text: 'new' }, { id: 1 }],
      '2025-02-27': [null, { id: 0 }],
      '2025-02-26': {},
    },
    { append: true },
  );
  const count = (unread_count: number, asCoach = false): StoreAction => ({
    type: GET_NOTIFICATION,
    payload: { unread_count },
    meta: { countOnly: true, asCoach },
  });

  it('join their pages, newest day first and each item once', () => {
    const { notifs } = stateAfter([first, second]);
    // Item 3 keeps its place under the first day but takes the later text, and the day that ends
    // up empty is left out.
    expect(Object.entries(notifs?.notifications ?? {})).toEqual([
      ['2025-03-02', [{ id: 3, text: 'new' }]],
      ['2025-03-01', [{ id: 2 }, { id: 1 }]],
      ['2025-02-27', [{ id: 0 }]],
    ]);
    // The second page names no next page, which counts as the furthest end, so its missing
    // pagination replaces the 2 that was held.
    expect(notifs?.pagination).toBeUndefined();
  });

  it('keep their pages beside a new count, but not for the other role', () => {
    expect(stateAfter([first, count(4)]).notifs).toMatchObject({
      unread_count: 4,
      pagination: { next_page: 2 },
    });
    // The pages were the athlete's, so a count for the coach starts from nothing instead of
    // standing beside them.
    expect(stateAfter([first, count(4, true)]).notifs).toEqual({ asCoach: true, unread_count: 4 });
  });

  it('tell which page could not be read, until one is', () => {
    const failed = stateAfter([
      first,
      { type: NOTIFICATION_ERROR, meta: { append: true, asCoach: false } },
    ]);
    // A failed later page leaves `error` as the first page set it, so the list can still be shown.
    expect(failed.notifs).toMatchObject({ error: null, moreError: true });
    expect(stateAfter([second], failed).notifs?.moreError).toBe(false);
    // Without a payload the error becomes true, so that a failure without a reason still shows as
    // one.
    expect(stateAfter([{ type: NOTIFICATION_ERROR }]).notifs).toEqual({ error: true });
  });

  it('keep the pages that were read when the first one is read again', () => {
    const day = (...ids: number[]) => ({ '2025-03-02': ids.map((id) => ({ id })) });
    // Leaves 9, 8, 7, 6, 5 in the list, with page 3 as the next to read.
    const long = stateAfter([
      page(day(9, 8, 7), {}, { pagination: { next_page: 2 } }),
      page(day(6, 5), { append: true }, { pagination: { next_page: 3 } }),
    ]);
    const renewed = (next_page: number | null, ...ids: number[]) => {
      const news = page(day(...ids), { renew: true }, { pagination: { next_page } });
      const { notifs } = stateAfter([news], long);
      return [notifs?.notifications?.['2025-03-02']?.map(({ id }) => id), notifs?.pagination];
    };
    // The last shared item is 7, so the new page decides down to there: 8 is gone, and 6 and 5
    // follow from the old list. The end of the list hasn't moved, so the next page is still 3.
    expect(renewed(2, 10, 9, 7)).toEqual([[10, 9, 7, 6, 5], { next_page: 3 }]);
    // Nothing in common: there may be a gap between 17 and 9, so the old items go and reading goes
    // on from page 2.
    expect(renewed(2, 19, 18, 17)).toEqual([[19, 18, 17], { next_page: 2 }]);
    // Without a next page the new one is the whole list, and the older items go although 9 is
    // shared.
    expect(renewed(null, 9)).toEqual([[9], { next_page: null }]);
  });
});

describe('people', () => {
  // Ids come as numbers and as text, and the save below must find '6' by 6.
  const roster = { athletes: [{ id: 5 }, { id: '6', setting: { ftp: 250 } }] };
  const filled = stateAfter([
    { type: GET_PROFILE, payload: roster },
    { type: GET_ATHLETE, payload: { id: '6' } },
    { type: GET_ME, payload: { user: { id: 6, first_name: 'Sara' } } },
  ]);

  it('get what was saved of them wherever they are held', () => {
    const saved = { id: 6, profile_image: 'new.jpg', setting: { weight: 61 } };
    const { header, athlete, Me } = stateAfter([{ type: PROFILE_SAVED, payload: saved }], filled);
    expect(header?.athletes?.[1]).toEqual({
      id: '6',
      profile_image: 'new.jpg',
      setting: { ftp: 250, weight: 61 },
    });
    // The other athlete's row must be the same object, not an equal copy.
    expect(header?.athletes?.[0]).toBe(roster.athletes[0]);
    expect(athlete?.profile_image).toBe('new.jpg');
    expect(Me?.user).toEqual({ ...saved, first_name: 'Sara' });
    const other = { type: PROFILE_SAVED, payload: { id: 9, profile_image: 'x' } };
    // A save of somebody who isn't held as the user leaves the slice itself untouched.
    expect(stateAfter([other], filled).Me).toBe(filled.Me);
  });

  it('stay when a later read fails', () => {
    const { header, athlete, Me } = stateAfter([{ type: PROFILE_ERROR }], filled);
    expect(header).toMatchObject({ ...roster, error: expect.any(String) });
    expect(athlete?.id).toBe('6');
    // Me has no branch for a failed profile read, so it doesn't even get the error.
    expect(Me).toBe(filled.Me);
  });
});

const drawn: unknown[] = [];

function RefreshReader() {
  drawn.push(useAppSelector((state) => state.refresh));
  return null;
}

describe('the store', () => {
  // The store is shared by the tests of this group, so each starts signed out. What the step
  // returns is passed on for the runner to wait for.
  beforeEach(() => runSignOutStep('store', { expired: false, dispatch }));

  it('draws again only those whose value changed', () => {
    const { unmount } = render(<RefreshReader />);
    // Counts the draws of the first render, so that only later ones are compared.
    const before = drawn.length;
    act(() => {
      dispatch({ type: GET_REFRESH, payload: 1 });
    });
    // The refresh number is the same and the calendar isn't read by this component, so neither
    // action may draw it again.
    act(() => {
      dispatch({ type: GET_REFRESH, payload: 1 });
      dispatch({ type: GET_CALENDAR, payload: [] });
    });
    expect(drawn.slice(before)).toEqual([1]);
    unmount();
  });

  it('holds nothing of the user after a sign-out', async () => {
    const sensors = [{ id: 'a', name: 'Strap', type: 'hr' }];
    // Slices are filled first, because one that was null all along would pass without having been
    // reset.
    dispatch({ type: GET_ME, payload: { user: { id: 6 } } });
    dispatch({ type: GET_PROFILE, payload: { athletes: [] } });
    dispatch({ type: GET_ATHLETE, payload: { id: 6 } });
    dispatch({ type: GET_WORKOUT, payload: { id: 7 }, meta: { workoutId: 7 } });
    dispatch({ type: GET_NOTIFICATION, payload: {}, meta: {} });
    dispatch({ type: GET_CALENDAR, payload: [{}] });
    dispatch({ type: GET_REFRESH, payload: 5 });
    dispatch({ type: RECORDING_UPDATE_PAIRED, payload: sensors });
    await runSignOutStep('store', { expired: false, dispatch });
    // The refresh number and the paired sensors are meant to survive; toEqual on the whole state
    // also catches any other slice that keeps something.
    expect(getState()).toEqual({
      ...initialState,
      refresh: 5,
      recording: { recordingState: null, pairedSensors: sensors },
    });
  });
});
