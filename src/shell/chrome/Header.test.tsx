/*
 * Exercises the header through the real store, texts and theme preference, with only the
 * navigation replaced by spies. Each test signs in a user by dispatching, renders the header and
 * then works through roles and labels, as a screen reader would. The store outlives a test, so the
 * set-up before each one clears the user, the athlete and the recording and puts the roster back.
 */
import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { dispatch, getState } from '#/backend/store/store';
import { applyThemePreference, getThemePreference } from '#/design/theme/preference';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { holdForm } from '../navigation/unsavedForms';
import { Header } from './Header';

/**
 * The two users carry their role in different places: the athlete in role_id, the coach in the
 * name nested under price.
 */
const athlete = { id: 3, full_name: 'Sara Nuri', role_id: '3' };
const coach = { id: 2, full_name: 'Ali Karimi', price: { role: { name: 'coach' } } };
/**
 * The first name is written with the Arabic yeh, while the search below types the Persian one. The
 * two look alike but are different characters.
 */
const roster = [
  { id: 11, full_name: 'علي رضایی' },
  { id: 12, full_name: 'Maryam Ahmadi', first_name: ' Maryam ' },
];

const navigate = vi.fn();
/**
 * The default routes lack 'account', so a screen that is not at hand has to be reached through the
 * 'setting' navigator.
 */
const show = (props = {}, routeNames = ['homeDashboard']) =>
  render(
    <Header
      navigation={{ navigate, dispatch: vi.fn(), getState: () => ({ routeNames }) } as object}
      {...props}
    />,
  );
const signIn = (user: object) => dispatch({ type: 'get_me', payload: { user } });
const button = (name: string | RegExp) => screen.getByRole('button', { name });
/**
 * The panel appears only once the trigger's measurement has called back, so the search field has
 * to be awaited.
 */
const openPicker = async (name: string) => {
  fireEvent.click(button(name));
  await screen.findByPlaceholderText('Search');
};

// The labels are matched in English, so the texts must be loaded and the locale set before
// anything renders.
beforeEach(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
  navigate.mockReset();
  dispatch({ type: 'reset_me' });
  dispatch({ type: 'reset_athlete' });
  dispatch({ type: 'get_profile', payload: { athletes: roster } });
  dispatch({ type: 'recording_update_state', payload: null });
});

// The full list of buttons is compared, so any extra one fails the test. The theme control has the
// role of a switch and is therefore not in it.
test('before the user is known there is neither a picker nor the device strip', async () => {
  await act(async () => void show());
  expect(screen.getAllByRole('button').map((each) => each.getAttribute('aria-label'))).toEqual([
    'Notifications',
    'Settings',
  ]);
});

// When the navigator at hand knows 'account' it is opened directly, otherwise as a nested screen
// of 'setting'. There initial: false keeps that stack's first screen underneath, so that going
// back has somewhere to lead.
test.each([
  [
    ['calendar', 'account'],
    ['account', { data: { type: 2 } }],
  ],
  [
    ['homeDashboard'],
    ['setting', { screen: 'account', params: { data: { type: 2 } }, initial: false }],
  ],
])('with the routes %j at hand an athlete gets to the own profile', (routes, opened) => {
  signIn(athlete);
  show({}, routes);
  fireEvent.click(button('Sara Nuri'));
  expect(navigate).toHaveBeenCalledExactlyOnceWith(...opened);
});

test('an athlete without devices is led to the connections of the account', () => {
  signIn(athlete);
  show();
  fireEvent.click(button('Connect devices and Garmin'));
  const params = { connectionScope: 'account' };
  expect(navigate).toHaveBeenCalledWith('setting', {
    screen: 'connections',
    params,
    initial: false,
  });
});

// Preference and drawn theme differ at first: dark is stored but the header is drawn light. The
// switch is therefore unchecked, and pressing it asks for dark. The second header has no
// themeMode, follows the stored dark and turns it to light.
test('the switch turns the theme that the header is drawn in', async () => {
  await applyThemePreference('dark');
  show({ themeMode: 'light' });
  const darkMode = screen.getByRole('switch', { name: 'Dark mode', checked: false });
  await act(async () => fireEvent.click(darkMode));
  expect(getThemePreference()).toBe('dark');
  cleanup();
  show();
  await act(async () => fireEvent.click(screen.getByRole('switch', { name: 'Dark mode' })));
  expect(getThemePreference()).toBe('light');
});

test('a coach finds an athlete in any spelling and selects them', async () => {
  signIn(coach);
  show();
  await openPicker('Ali Karimi');
  const search = screen.getByPlaceholderText('Search');
  fireEvent.change(search, { target: { value: 'nobody' } });
  expect(screen.getByText('No results')).toBeTruthy();
  // The search has spaces around it as well as the other yeh, and must still find the name.
  fireEvent.change(search, { target: { value: ' علی ' } });
  expect(screen.queryByText('Maryam Ahmadi')).toBeNull();
  fireEvent.click(button('علي رضایی'));
  expect(getState().athlete?.id).toBe(11);
  expect(screen.queryByPlaceholderText('Search')).toBeNull();
  // The panel is opened again to show that the choice is marked and that the earlier search is
  // gone.
  await openPicker('علي رضایی');
  expect(screen.getByRole('button', { name: 'علي رضایی', pressed: true })).toBeTruthy();
  expect(screen.getByPlaceholderText<HTMLInputElement>('Search').value).toBe('');
});

test('the settings of an athlete open with that athlete selected', async () => {
  signIn(coach);
  show();
  await openPicker('Ali Karimi');
  fireEvent.click(button('Settings · Maryam Ahmadi'));
  expect(getState().athlete?.id).toBe(12);
  expect(navigate).toHaveBeenCalledWith(
    'setting',
    expect.objectContaining({ screen: 'athleteSettings' }),
  );
  expect(screen.queryByPlaceholderText('Search')).toBeNull();
});

// holdForm registers a form that depends on the selected athlete. Both ways of changing the
// athlete, the name and the gear, must then stop and ask, leaving selection and navigation
// untouched until the answer.
test('a form that is lost with the selected athlete is asked about first', async () => {
  signIn(coach);
  const requestLeave = vi.fn();
  const release = holdForm({ routeKey: 'zones', ofAthlete: true, close: vi.fn(), requestLeave });
  show();
  for (const name of ['Maryam Ahmadi', 'Settings · Maryam Ahmadi']) {
    await openPicker('Ali Karimi');
    fireEvent.click(button(name));
  }
  expect([getState().athlete?.id, navigate.mock.calls]).toEqual([undefined, []]);
  expect(requestLeave).toHaveBeenCalledTimes(2);
  // requestLeave is handed the step that was held back. Running the latest one finally selects the
  // athlete.
  act(() => requestLeave.mock.lastCall?.[0]());
  expect(getState().athlete?.id).toBe(12);
  // The hold is not tied to the rendered header, so it is released here to keep it from stopping
  // later tests.
  release();
});

// The recording starts while the panel is open, which must close it and disable the trigger. The
// recorded athlete 12 wins over the passed selection 11, although the recording holds the id as a
// string. The label keeps the full name while the face shows the first name only.
test.each(['preparing', 'recording', 'paused'])('%s pins the athlete', async (status) => {
  signIn(coach);
  show({ athleteSelectionId: 11 });
  await openPicker('علي رضایی');
  act(() => void dispatch({ type: 'recording_update_state', payload: { status, userId: '12' } }));
  expect(screen.queryByPlaceholderText('Search')).toBeNull();
  const trigger = button('Maryam Ahmadi');
  expect(within(trigger).getByText('Maryam')).toBeTruthy();
  expect(trigger.getAttribute('aria-disabled')).toBe('true');
});

// Without a selection the recorded athlete is named. An athlete loaded afterwards takes over the
// name, yet the picker stays disabled because the recording goes on.
test('during a recording the header names the athlete whose days a coach went on to', () => {
  signIn(coach);
  const recordingState = { status: 'paused', userId: '12' };
  dispatch({ type: 'recording_update_state', payload: recordingState });
  show();
  expect(button('Maryam Ahmadi').getAttribute('aria-disabled')).toBe('true');
  act(() => void dispatch({ type: 'get_athlete', payload: roster[0] }));
  expect(button('علي رضایی').getAttribute('aria-disabled')).toBe('true');
});

test('an unknown selection names nobody', () => {
  signIn(coach);
  show({ athleteSelectionId: 99 });
  expect(within(button('Select')).getByText('Select')).toBeTruthy();
});

test('the badge counts what is unread', () => {
  // The six forms of is_read get the ids 0 to 5, and three of them are expected to count as
  // unread.
  const items = [false, 0, '0', true, 1, null].map((is_read, id) => ({ id, is_read }));
  dispatch({ type: 'get_notification', payload: { notifications: { '2027-01-01': items } } });
  show();
  expect(button('Notifications: 3').textContent).toContain('3');
  // Sends a bare number without any items, which then decides the badge: 100 is capped to "99+",
  // and 0 leaves no digit at all.
  const counted = (unread_count: number) =>
    act(
      () =>
        void dispatch({
          type: 'get_notification',
          payload: { unread_count },
          meta: { countOnly: true },
        }),
    );
  counted(100);
  expect(button('Notifications: 99+').textContent).toContain('99+');
  counted(0);
  expect(button('Notifications').textContent).not.toMatch(/\d/);
});
