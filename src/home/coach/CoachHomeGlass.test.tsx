/*
 * Exercises the coach's roster inside the tab navigation with the real store, replacing just the
 * calls to the backend. The wrapper Roster lets a test change the props of a mounted list, while
 * profile dispatches supply the athletes. Before each test the language, the session, the props
 * and the overview's answer are set again, because all of them outlive a single test.
 */
import { act, cleanup, screen } from '@testing-library/react';
import { useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { persistAuthToken } from '#/backend/session/authSession';
import { GET_ATHLETE, GET_PROFILE } from '#/backend/store/actions';
import { dispatch, getState } from '#/backend/store/store';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { place, showInTabs } from '#/shell/navigation/inTabs.fixture';
import { holdForm } from '#/shell/navigation/unsavedForms';
import { AthleteDetailScreen } from './AthleteDetailScreen';
import { CoachHomeGlass } from './CoachHomeGlass';

/**
 * One shared object that is changed in place. Tests leave values such as the raised refreshToken
 * behind, so the setup puts them back.
 */
const props = { refreshToken: 0, refreshing: false, onRefresh: vi.fn() };
/**
 * Set while Roster renders, so change works only once a list has been mounted.
 */
let draw: () => void;
const Roster = () => {
  const [, setTurn] = useState(0);
  draw = () => setTurn((turn) => turn + 1);
  return <CoachHomeGlass {...props} />;
};
const change = (next: Partial<typeof props>) =>
  act(async () => {
    // The props have to be changed before the redraw, which spreads their current values into the
    // list.
    Object.assign(props, next);
    draw();
  });

/**
 * Ids come from the position, so Anna must stay first and Ben second in every call or they would
 * swap identities. The day has to be a single digit, since the template puts a 0 before it.
 */
const trained = (...days: [name: string, day: number][]) =>
  act(async () =>
    dispatch({
      type: GET_PROFILE,
      payload: {
        athletes: days.map(([full_name, day], id) => ({
          id: id + 1,
          full_name,
          last_workout_uploaded_at: `2025-03-0${day} 07:00:00`,
        })),
      },
    }),
  );
/**
 * Names in document order. The anchored pattern leaves out the calendar buttons, whose labels
 * merely end in the name.
 */
const rows = () =>
  screen
    .getAllByRole('button', { name: /^(Anna|Ben)$/ })
    .map((row) => row.getAttribute('aria-label'));

const spy = () => vi.spyOn(ApiService, 'getCoachDashboardOverview');
let overview = spy();

beforeEach(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
  await persistAuthToken('a-token-1234');
  Object.assign(props, { refreshToken: 0, refreshing: false });
  overview = spy().mockResolvedValue({
    data: { athletes: [{ id: 1, daily_checkin_report: { status: 'review' } }] },
  });
  await trained(['Anna', 2], ['Ben', 1]);
});

test('rows stay where they are until the coach asks for news', async () => {
  await showInTabs({ notes: Roster }, 'notes');
  expect(rows()).toEqual(['Anna', 'Ben']);
  // Ben has now trained last, yet the order must hold until a refresh.
  await trained(['Anna', 2], ['Ben', 3]);
  expect(rows()).toEqual(['Anna', 'Ben']);
  await change({ refreshing: true });
  await change({ refreshing: false });
  expect(rows()).toEqual(['Ben', 'Anna']);
});

test('an athlete who cannot be drawn leaves the others', async () => {
  // React logs errors that a boundary catches, which would clutter the output of a test that
  // provokes one.
  vi.spyOn(console, 'error').mockReturnValue();
  const athletes = [
    { id: 1, mobile: {} },
    { id: 2, full_name: 'Ben' },
  ];
  await act(async () => dispatch({ type: GET_PROFILE, payload: { athletes } }));
  await showInTabs({ notes: Roster }, 'notes');
  expect(rows()).toEqual(['Ben']);
});

test('a warning outlasts a bad line, and without any news the coach can ask again', async () => {
  await showInTabs({ notes: Roster }, 'notes');
  expect(await screen.findByText('Review needed')).toBeTruthy();
  overview.mockRejectedValue(new Error('offline'));
  await change({ refreshToken: 1 });
  expect(screen.getByText('Review needed')).toBeTruthy();
  // Unmounting drops the earlier reading. The next mount has an error and no data, the one case in
  // which the retry button appears.
  cleanup();
  await showInTabs({ notes: Roster }, 'notes');
  expect(await screen.findByRole('button', { name: 'Try again' })).toBeTruthy();
  expect(screen.queryByText('Review needed')).toBeNull();
});

test('another athlete’s unsaved form isn’t lost without a question', async () => {
  const requestLeave = vi.fn();
  const release = holdForm({ ofAthlete: true, close: vi.fn(), requestLeave });
  dispatch({ type: GET_ATHLETE, payload: { id: 2 } });
  await showInTabs({ notes: Roster }, 'notes');
  // Both ways out of a row are pressed, the details and the calendar, and each has to ask.
  for (const name of ['Anna', /· Anna$/]) {
    await act(async () => screen.getByRole('button', { name }).click());
  }
  expect(requestLeave).toHaveBeenCalledTimes(2);
  cleanup();

  for (const call of ['getAthleteHome', 'getAthleteZones', 'getRunningProfile'] as const) {
    vi.spyOn(ApiService, call).mockResolvedValue({ data: {} });
  }
  // The screen is opened directly for athlete 1 while the form belongs to athlete 2: the store
  // must keep 2 and the coach must land on the calendar.
  const athlete = { id: 1, full_name: 'Anna' };
  await showInTabs({ athleteDetails: AthleteDetailScreen }, 'athleteDetails', { athlete });
  expect([getState().athlete?.id, place()]).toEqual([2, 'calendarStack › calendar']);
  release();
});
