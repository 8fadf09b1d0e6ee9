/*
 * Drives the records screen inside the app's tabs and checks both what the user sees and what the
 * server is asked. The history and comparison calls of ApiService are replaced by spies, so a test
 * sets its history answer first, opens the screen, and waits for the best-record card before it
 * acts. The store, the navigation and the locale are shared between tests. The hooks therefore put
 * a coach in the store before each one, and unmount the screen and clear the athlete after it.
 */
import { act, cleanup, fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { GET_ATHLETE, GET_ME, resetAthlete } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import type { PeakRecord } from '#/backend/types';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { pressFound, showInTabs } from '#/shell/navigation/inTabs.fixture';
import { navigationRef } from '#/shell/navigation/navigationRef';
import { formLostFor } from '#/shell/navigation/unsavedForms';
import { AthleteRecords } from './AthleteRecords';

// Tests have no frames: here the chart is that of phones.
vi.mock('./chart/RecordChartPage', async () => ({
  RecordChartPage: (await import('./chart/RecordHistoryChart')).RecordHistoryChart,
}));

// The tests find buttons and messages by their English wording, so the texts and the locale must
// be in place before anything renders.
beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});
// A comparison answer is set for every test, since the screen asks for one beside the history.
// With "no_record" the standing is a plain message and draws no chart.
beforeEach(() => {
  dispatch({ type: GET_ME, payload: { user: { id: 1, role: 'coach' } } });
  vi.spyOn(ApiService, 'getRecordComparison').mockResolvedValue({ status: 'no_record' });
});
// The screen is unmounted first: one still mounted could react to the cleared athlete when the
// spies are already gone, and ask the real service.
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
  void resetAthlete(dispatch);
});

/**
 * The id is the value too, so rides within one answer need different values. Without `wkg` a ride
 * has watts alone.
 */
const ride = (value: number, wkg?: number): PeakRecord => ({
  id: value,
  value,
  wkg,
  record_date: '2025-01-01',
  workout: { id: 5, title: 'Hills', workout_type_id: 2 },
});
const answers = () => vi.spyOn(ApiService, 'getRecordHistory');
const open = () => showInTabs({ records: AthleteRecords }, 'records');
const press = (name: string | RegExp) => pressFound(screen.findByRole('button', { name }));
/** The best record, as its card shows it. */
const shows = (value: string) =>
  waitFor(() => {
    const card = screen.getByTestId('record-progress-glass');
    // The card's text is joined without spaces, so the value follows the label directly. The end
    // is left open: "300" would also match "3000".
    expect(card.textContent).toMatch(new RegExp(`^Your best 5 sec effort${value}`));
  });
const queries = () => vi.mocked(ApiService.getRecordHistory).mock.calls.map(([, query]) => query);

test('days of the user’s own are asked for once he applies them', async () => {
  answers().mockResolvedValue({ data: [ride(300)] });
  await open();
  await shows('300');
  await press(/^Time range/);
  // Choosing "Custom" empties the screen at once but sends nothing, so the count below is still
  // the one request made on opening.
  await press('Custom');
  await screen.findByText('No efforts recorded for this selection.');
  expect(screen.queryByText('Your standing')).toBeNull();
  expect(queries()).toHaveLength(1);
  await press('Apply');
  await shows('300');
  // Index 1 is the request that "Apply" sent. For the start date only its presence is checked, not
  // the day.
  expect(queries()[1]).toMatchObject({ limit: 15, best_only: true, workout_type_id: 2 });
  expect(queries()[1]).toHaveProperty('start_date');
});

test('watts are no watts per kilogram, and no figures of another athlete stay', async () => {
  // The stronger ride has no `wkg`. In W/kg the best must be the 4.00 of the 280 W ride, and never
  // 300.
  const read = answers().mockResolvedValue({ data: [ride(300), ride(280, 4)] });
  await open();
  await shows('300');
  await act(async () => screen.getByRole('tab', { name: 'W/kg' }).click());
  await shows('4.00');
  const refusal = { status: 403, data: { message: 'Not yours' } };
  // The promise is held open so that the time between the change of athlete and the answer can be
  // looked at.
  const { promise, reject } = Promise.withResolvers<never>();
  read.mockReturnValue(promise);
  await act(async () => dispatch({ type: GET_ATHLETE, payload: { id: 7 } }));
  // The old figure must be gone while the new answer is still pending, not only once it has
  // failed.
  expect(screen.queryByText('4.00')).toBeNull();
  await act(async () => reject(new ApiError('Refused', '', refusal)));
  // The message shown is the one in the response's data, not the "Refused" of the error itself.
  await screen.findByText('Not yours');
  await shows('—');
  // Nobody knows whether there are any.
  expect(screen.queryByText(/^No (efforts|data)/)).toBeNull();
});

test('a goal that is being typed goes with its athlete only when the user agrees', async () => {
  answers().mockResolvedValue({ data: [ride(300)] });
  await open();
  await shows('300');
  await press('Edit suggestion');
  const type = (value: string) =>
    fireEvent.change(screen.getByLabelText('Goal value'), { target: { value } });
  // An open form that still holds the suggestion has nothing to lose. Only typing makes the move
  // to athlete 7, another than the user with id 1, cost something.
  expect(formLostFor(7)).toBeUndefined();
  type('320');
  expect(formLostFor(7)).toBeDefined();
  await press('Save goal');
  // Saving is asynchronous, so the form is given time to let go of its claim.
  await waitFor(() => expect(formLostFor(7)).toBeUndefined());
});

test('who comes back to the tab finds the newest records', async () => {
  const read = answers().mockResolvedValue({ data: [ride(300)] });
  await open();
  await shows('300');
  // The later count is relative to this one, so the test does not depend on how many requests the
  // opening took.
  const asked = read.mock.calls.length;
  const standing = vi.mocked(ApiService.getRecordComparison);
  // The first comparison must have been asked before the tab is left, or the count of two at the
  // end would not show a second one on return.
  await waitFor(() => expect(standing).toHaveBeenCalledOnce());
  await act(async () => navigationRef.navigate('Tab', { screen: 'homeTab' }));
  // The new answer is set while the other tab is open, so 320 can only come from a request made on
  // coming back.
  read.mockResolvedValue({ data: [ride(320)] });
  await act(async () => navigationRef.navigate('Tab', { screen: 'calendarStack' }));
  await shows('320');
  expect(read.mock.calls.length).toBe(asked + 1);
  // Below them stands how others compare with the best one.
  expect(standing).toHaveBeenCalledTimes(2);
});

test.each([
  ['2023-01-01', '1/2023'],
  ['2024-07-01', '7/2024'],
])('the chart says of which year each record is, such as %s', async (record_date, date) => {
  // The second ride keeps its value of 280 but takes the older date, so the two points need labels
  // of different years.
  answers().mockResolvedValue({ data: [ride(300), { ...ride(280), record_date }] });
  await open();
  expect(await screen.findByText(date)).toBeTruthy();
  expect(screen.getByText('1/2025')).toBeTruthy();
  const chart = screen.getByRole('slider', { name: 'Record chart' });
  // The 300 W ride is both the newest and the best, so this does not show which of the two the
  // slider starts from.
  expect(chart.getAttribute('aria-valuetext')).toBe('1 Jan 2025: 300 W');
});
