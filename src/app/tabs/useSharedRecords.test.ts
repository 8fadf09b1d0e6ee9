/*
 * Runs the hook against the real store, while the requests for user and roster are replaced by
 * spies. The mocked return service hands its listener to `phone`, so a test calls
 * `phone.comeBack()` to play the return of the app. What counts is what lands in the store and how
 * often the server was asked.
 */
import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { GET_ME, RESET_HEADER, RESET_ME } from '#/backend/store/actions';
import { dispatch, getState } from '#/backend/store/store';
import { useSharedRecords } from './useSharedRecords';

/**
 * Has to be hoisted: the mock below is lifted above the imports and would find no `phone`
 * otherwise.
 */
const phone = vi.hoisted(() => ({ comeBack: () => {} }));
vi.mock('#/backend/services/appReturn', () => ({
  subscribeAppReturn(listener: () => void) {
    phone.comeBack = listener;
    return () => {};
  },
}));

// Unmounting comes first, so the hook drops its waiting timer and doesn't react when the store is
// emptied. The store is shared by the tests and would carry its user into the next one.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  dispatch({ type: RESET_ME });
  dispatch({ type: RESET_HEADER });
});

test('a coach whom a bad line left without a record and athletes gets both later', async () => {
  const offline = new Error('offline');
  const readMe = vi.spyOn(ApiService, 'getMe').mockRejectedValue(offline);
  const readRoster = vi.spyOn(ApiService, 'getAthletes').mockRejectedValue(offline);
  const comeBack = () => act(async () => phone.comeBack());
  renderHook(useSharedRecords);
  await comeBack();
  // Without a user nobody is known to be a coach, so the roster isn't asked for yet.
  expect(readRoster).not.toHaveBeenCalled();

  readMe.mockResolvedValue({ data: { user: { id: 1, role_id: 2 } } });
  await comeBack();
  await waitFor(() => expect(readRoster).toHaveBeenCalledTimes(1));
  readRoster.mockResolvedValue({ data: { athletes: [{ id: 4 }] } });
  await comeBack();
  await waitFor(() => expect(getState().header?.athletes).toEqual([{ id: 4 }]));

  await comeBack();
  // Two calls each, one failed and one answered: this last return finds both records in the store
  // and asks for nothing.
  expect([readMe, readRoster].map(({ mock }) => mock.calls.length)).toEqual([2, 2]);
});

test('an athlete who comes back sees that a coach has accepted meanwhile', async () => {
  const user = { id: 1, role_id: 3, Is_coached: false };
  dispatch({ type: GET_ME, payload: { user } });
  renderHook(useSharedRecords);
  vi.spyOn(ApiService, 'getMe').mockResolvedValue({
    data: { user: { ...user, Is_coached: true } },
  });
  await act(async () => phone.comeBack());
  await waitFor(() => expect(getState().Me?.user?.Is_coached).toBe(true));
});

test('a coach whose athletes the server failed to send gets them without doing anything', async () => {
  vi.useFakeTimers();
  const readRoster = vi.spyOn(ApiService, 'getAthletes').mockRejectedValue(new Error('busy'));
  dispatch({ type: GET_ME, payload: { user: { id: 1, role_id: 2 } } });
  renderHook(useSharedRecords);
  // The pauses double from 4 s: reads happen at 0, 4 and 12 s, which makes three. The fourth is
  // due at 28 s, and its answer ends the series, so the hour that follows adds no fifth.
  await vi.advanceTimersByTimeAsync(12_000);
  expect(readRoster).toHaveBeenCalledTimes(3);
  readRoster.mockResolvedValue({ data: { athletes: [{ id: 4 }] } });
  await vi.advanceTimersByTimeAsync(3_600_000);
  expect(getState().header?.athletes).toEqual([{ id: 4 }]);
  expect(readRoster).toHaveBeenCalledTimes(4);
});
