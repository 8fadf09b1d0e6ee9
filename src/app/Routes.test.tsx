/*
 * Mounts the real Routes and checks on which screen a link or a notification ends up, with and
 * without a session. The tests share navigationRef, the store and the link that Routes remembers,
 * so they unmount and sign out after each run.
 */
import { act, cleanup, render, waitFor } from '@testing-library/react';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { serverSays } from '#/accounts/server.fixture';
import { handlePushNotificationOpen } from '#/backend/services/push';
import { clearAuthSession, persistAuthToken } from '#/backend/session/authSession';
import { dispatch, getState } from '#/backend/store/store';
import { launchLink } from '#/platform/links';
import { navigationRef } from '#/shell/navigation/navigationRef';
import { pushNavigator } from './pushNavigator';
import { Routes } from './Routes';
import { Tab } from './tabScreen';

// With "spy" the modules keep their real code, and single functions can still be given other
// answers.
vi.mock('#/backend/http/client', { spy: true });
vi.mock('#/platform/links', { spy: true });

const here = () => navigationRef.getCurrentRoute();

// As the app's start does.
beforeAll(async () => void (await Tab.preload()), 60_000);
// The time in the link sets it apart from one that an earlier test followed; Routes would skip the
// same text.
beforeEach(() => {
  serverSays({ data: { user: { id: 1 } } });
  vi.mocked(launchLink).mockResolvedValueOnce(`xelto://garmin-callback?at=${Date.now()}`);
});
// Unmounting comes first, so no mounted screen reacts to the session being cleared.
afterEach(async () => {
  cleanup();
  await clearAuthSession(dispatch);
});

test('the link that starts the app is followed once the tabs are open', async () => {
  await persistAuthToken('token-of-the-session');
  render(<Routes />);
  const garminCallback = { at: expect.any(String) };
  await waitFor(() =>
    expect(here()).toMatchObject({ name: 'setting', params: { garminCallback } }),
  );
});

test.each([
  ['', { user: { id: 1 }, athletes: undefined }],
  [' of a coach who waits for the first athlete', { user: { id: 1, role: 'coach' }, athletes: [] }],
])('a notification that started the app%s opens over the calendar', async (_, data) => {
  serverSays({ data });
  await persistAuthToken('token-of-the-session');
  // The reset also drops the link that beforeEach queued for one call. It would be answered before
  // the null that stands for a start without a link.
  vi.mocked(launchLink).mockReset().mockResolvedValue(null);
  render(<Routes />);
  await handlePushNotificationOpen({ data: { screen: 'notifications' } }, pushNavigator);
  await waitFor(() => expect(here()?.name).toBe('notification'));
  // Waits until the server's answer is in the store, then looks again: its arrival must not move
  // the user off the notification. Going back then shows that the calendar lies beneath.
  await waitFor(() => expect(getState().header?.athletes).toEqual(data.athletes));
  expect(here()?.name).toBe('notification');
  act(() => navigationRef.goBack());
  expect(here()?.name).toBe('calendar');
});

test('a link leads nobody past the sign-in', async () => {
  render(<Routes />);
  await waitFor(() => expect(here()?.name).toBe('loginRegister'));
  // That nothing happens can't be waited for, so a link gets 50 ms in which it could wrongly move
  // the navigation.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(here()?.name).toBe('loginRegister');
});
