import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { holdRestart, provideRecordingStatus } from '#/backend/services/restartHolds';
import { getStoredAuthToken, persistAuthToken } from '#/backend/session/authSession';
import { navigationRef } from '../navigation/navigationRef';
import { leaveEndedSession, signInAsked } from './endedSession';

const refused = (status: number) => Object.assign(new Error(), { response: { status } });
const me = { data: { user: { id: 1 } } };
const ended = refused(401);

let asked: ReturnType<typeof vi.fn>;
let opened: ReturnType<typeof vi.fn>;
const stops: (() => void)[] = [];

beforeEach(async () => {
  await persistAuthToken('the token of a session');
  asked = vi.spyOn(ApiService, 'getMe').mockRejectedValue(ended);
  opened = vi.spyOn(navigationRef, 'dispatch').mockReturnValue();
});
afterEach(() => {
  for (const stop of stops.splice(0)) stop();
  provideRecordingStatus(() => 'idle');
});

const isSignedIn = async () => (await getStoredAuthToken()) !== null;

test('a session that two requests found ended leads to sign-in, once for all who noticed', async () => {
  expect(await Promise.all([leaveEndedSession(ended), leaveEndedSession(ended)])).toEqual([
    true,
    true,
  ]);
  expect(await isSignedIn()).toBe(false);
  expect(asked).toHaveBeenCalledTimes(1);
  expect(opened).toHaveBeenCalledTimes(1);
  expect(opened.mock.lastCall?.[0].payload.routes[0].name).toBe('loginRegister');
});

test.each<[string, unknown, () => void]>([
  ['another failure', refused(500), () => {}],
  ['a refusal that the next answer takes back', ended, () => asked.mockResolvedValue(me)],
  ['a refusal followed by silence', ended, () => asked.mockRejectedValue(new Error('offline'))],
  ['a background read under an open form', ended, () => stops.push(holdRestart())],
  ['a request during a recording', ended, () => provideRecordingStatus(() => 'recording')],
])('%s ends no session', async (_, failure, prepare) => {
  prepare();
  expect(await leaveEndedSession(failure)).toBe(false);
  expect(await isSignedIn()).toBe(true);
  expect(opened).not.toHaveBeenCalled();
});

test('a form that can’t be saved any more stays, and the user signs in over it', async () => {
  const tabs = { index: 0, routes: [{ name: 'Tab', key: 'Tab', state: {} }] };
  vi.spyOn(navigationRef, 'isReady').mockReturnValue(true);
  vi.spyOn(navigationRef, 'getRootState').mockReturnValue(tabs as never);
  const release = holdRestart();
  stops.push(release);
  expect(await leaveEndedSession(ended, { overForms: true })).toBe(false);
  expect([signInAsked.get(), opened.mock.calls]).toEqual([true, []]);
  // Where nothing is left to lose, the session is over for good.
  release();
  expect(await leaveEndedSession(ended, { overForms: true })).toBe(true);
  expect([signInAsked.get(), await isSignedIn()]).toEqual([false, false]);
});

test('a sign-up that can’t go on is left', async () => {
  stops.push(holdRestart());
  expect(await leaveEndedSession(ended, { overForms: true })).toBe(true);
  expect(opened).toHaveBeenCalledTimes(1);
});
