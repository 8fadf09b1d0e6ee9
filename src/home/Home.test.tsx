/*
 * Checks when Home asks the server: once for saves that come together, not while another tab is in
 * front, and not before the user is known. The stub for AthleteHomeGlass prints its refreshKey, so
 * the text on the screen tells the revision, while the home mock counts the requests.
 */
import { act, screen, waitFor } from '@testing-library/react';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { GET_ME, resetMe } from '#/backend/store/actions';
import { Refresher } from '#/backend/store/loaders';
import { noteSaved } from '#/backend/store/saved';
import { dispatch } from '#/backend/store/store';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { showInTabs } from '#/shell/navigation/inTabs.fixture';
import { navigationRef } from '#/shell/navigation/navigationRef';
import type { TabName } from '#/shell/navigation/routeParams';
import { Home } from './Home';

vi.mock('#/shell/chrome/Header', () => ({ Header: () => null }));
vi.mock('./AthleteHomeGlass', () => ({
  AthleteHomeGlass: ({ refreshKey }: { refreshKey: number }) => `Home ${refreshKey}`,
}));
// Just the token is replaced. Without one UnknownUser wouldn't ask for the user at all, and no
// error would come up to try again from.
vi.mock('#/backend/session/authSession', async (original) => ({
  ...(await original<object>()),
  knownAuthToken: () => 'a long token',
}));

const home = vi.fn();
const me = vi.fn();
const athlete = { id: 5, role: 'athlete' };

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});
// The reset also clears the counts, so the numbers expected below are those of one test.
beforeEach(() => {
  home.mockReset().mockResolvedValue({ data: { workouts: [] } });
  me.mockReset().mockResolvedValue({ data: { user: athlete } });
  vi.spyOn(ApiService, 'getAthleteHome').mockImplementation(home);
  // Where the phone is on another day than the server.
  vi.spyOn(ApiService, 'getCalenderEvents').mockResolvedValue({ data: [{}] });
  vi.spyOn(ApiService, 'getMe').mockImplementation(me);
  vi.spyOn(ApiService, 'getNotification').mockResolvedValue({});
  dispatch({ type: GET_ME, payload: { user: athlete } });
});

const toTab = (tab: TabName) => act(async () => navigationRef.navigate('Tab', { screen: tab }));
/** One timer leads to the next, and a busy machine may fire a single longer one before them. */
const pause = () =>
  act(async () => {
    for (let step = 0; step < 5; step += 1) await new Promise((resolve) => setTimeout(resolve, 5));
  });

test('a save is one load, and waits for a home that nobody sees', async () => {
  await showInTabs({ homeDashboard: Home }, 'homeDashboard');
  await screen.findByText('Home 0');
  // One load has run so far; the two saves together add a single one, which makes two.
  noteSaved(5);
  noteSaved(6);
  await screen.findByText('Home 1');
  expect(home).toHaveBeenCalledTimes(2);

  // The home stands in the calendarStack tab here, so this hides it. A Refresher call brings no
  // load, neither now nor on the way back.
  await toTab('homeTab');
  Refresher(dispatch, 1);
  await pause();
  await toTab('calendarStack');
  await pause();
  expect(home).toHaveBeenCalledTimes(2);

  await toTab('homeTab');
  // This save comes while the home is hidden: the count stays at 2 until the return makes it 3.
  noteSaved(5);
  await pause();
  expect(home).toHaveBeenCalledTimes(2);
  await toTab('calendarStack');
  await screen.findByText('Home 2');
  expect(home).toHaveBeenCalledTimes(3);
});

test('nobody is shown a home before it is known whose it is', async () => {
  // The user set before each test has to go, or Home would skip UnknownUser.
  void resetMe(dispatch);
  me.mockRejectedValue(Object.assign(new Error('down'), { status: 500 }));
  await showInTabs({ homeDashboard: Home }, 'homeDashboard');
  await screen.findByText('Could not load');
  expect(home).not.toHaveBeenCalled();
  me.mockResolvedValue({ data: { user: athlete } });
  // The second answer puts the athlete into the store, and only then is his home mounted and
  // loaded.
  await act(async () => screen.getByRole('button', { name: 'Try again' }).click());
  await waitFor(() => expect(home).toHaveBeenCalledTimes(1));
});
