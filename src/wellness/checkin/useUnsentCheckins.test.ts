/*
 * Checks that stored answers reach the server without the check-in being opened again. Both tests
 * begin with leaveUnsent, which answers while the server is offline and stops the app, then mount
 * the hooks on the same storage.
 */
import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { noteSignedInAgain } from '#/backend/services/appReturn';
import { dailyCheckinApi } from './checkinApi';
import { checkIn, createServer, createStorage, OWNER, pass, startApp } from './phone.fixture';
import { useDailyCheckin } from './useDailyCheckin';
import { useUnsentCheckins } from './useUnsentCheckins';

vi.mock('./checkinApi');

beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 4, 4, 9) }));
afterEach(() => void vi.useRealTimers());

/** A phone with a check-in that hasn't reached the server. */
async function leaveUnsent() {
  const { server, api } = createServer();
  vi.mocked(dailyCheckinApi).mockReturnValue(api);
  const phone = createStorage();
  // Set before the check-in, so that its save fails and the answers stay on the phone.
  server.trouble = 'offline';
  const app = startApp(api, phone);
  await pass();
  await checkIn(app);
  app.stop();
  // Drops the failed attempts, so that a test counts only what is sent after this.
  server.calls.length = 0;
  return { server, api, phone };
}

test('a coach’s own answers are sent while he looks at somebody else, and nothing is asked', async () => {
  const { server, phone } = await leaveUnsent();
  server.trouble = undefined;
  // Another user sends nothing, the first visit of the owner sends the save, and the second finds
  // nothing left: one call in all.
  for (const user of [OWNER + 1, OWNER, OWNER]) {
    const { unmount } = renderHook(() => useUnsentCheckins(user, phone));
    await act(() => pass());
    unmount();
  }
  expect(server.calls).toEqual(['save 2024-05-04']);
});

test.each([
  ['his own', OWNER, undefined],
  ['somebody else’s', undefined, OWNER],
])('who signs in again over %s screens has his answers sent at once', async (_, own, away) => {
  const { server, api, phone } = await leaveUnsent();
  server.trouble = 401;
  // Just one of the two hooks gets the owner in each case, so each has to react to the new sign-in
  // by itself.
  renderHook(() => {
    useDailyCheckin(own, api, phone);
    useUnsentCheckins(away, phone);
  });
  await act(() => pass(1000));
  server.trouble = undefined;
  noteSignedInAgain();
  await act(() => pass());
  expect(server.accepted).toHaveLength(1);
});
