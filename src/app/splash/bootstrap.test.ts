/*
 * Checks where the start leads for each mix of token, stored record and server answers. The API
 * and the token store are replaced by objects the tests fill, and resets of the navigation are
 * reduced to route names in `opened`. Each test begins with a token, no stored record and a server
 * that knows user 1, and changes only what it is about.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { navigationRef } from '#/shell/navigation/navigationRef';

const me = (id: number, more = {}) => ({ data: { user: { id, ...more } } });
const unauthorized = Object.assign(new Error('401'), { response: { status: 401 } });

/**
 * `vi.mock` is lifted above the imports, so what its factories use has to be hoisted as well.
 */
const api = vi.hoisted(() => ({
  getMe: vi.fn(),
  getCachedMe: vi.fn(),
  getCachedAthletes: vi.fn(),
}));
const session = vi.hoisted(() => ({
  token: 'a long token' as string | null,
  cleared: [] as string[],
}));

vi.mock('#/backend/api/apiService', () => ({ ApiService: api }));
vi.mock('#/backend/services/push', () => ({ syncPushTokenAfterAuth: vi.fn() }));
// The rest of the module stays real, so the 401 check and the second request that confirms it run
// as in the app.
vi.mock('#/backend/session/authSession', async (original) => ({
  ...(await original<object>()),
  recoverAuthTokenAtStartup: async () => session.token,
  getStoredAuthToken: async () => session.token,
  clearAuthSession: async (_dispatch: unknown, reason: { source: string }) => {
    session.cleared.push(reason.source);
    session.token = null;
    // Fails after the token is gone, so the tests also prove that a clearing that throws still
    // ends in `anonymous`.
    throw new Error('a store is full');
  },
}));

const { bootstrapSplashSession } = await import('./bootstrap');

const opened: string[] = [];
const navigation = {
  dispatch: (action: { payload?: { routes: { name: string }[] } }) =>
    void opened.push(action.payload?.routes[0]?.name ?? ''),
  navigate: vi.fn(),
  canGoBack: () => false,
  goBack: vi.fn(),
} as unknown as Parameters<typeof bootstrapSplashSession>[0]['navigation'];
const dispatch = vi.fn();
const start = (isCancelled?: () => boolean) =>
  bootstrapSplashSession({ navigation, dispatch, isCancelled });

beforeEach(() => {
  session.token = 'a long token';
  session.cleared = [];
  opened.length = 0;
  dispatch.mockReset();
  // Moves through the global `navigationRef` land in the same list as those through `navigation`,
  // in the order they happen.
  vi.spyOn(navigationRef, 'dispatch').mockImplementation(navigation.dispatch as never);
  api.getMe.mockReset().mockResolvedValue(me(1));
  api.getCachedMe.mockReset().mockResolvedValue(undefined);
  api.getCachedAthletes.mockReset().mockResolvedValue(undefined);
});

test('without a session the user signs in', async () => {
  session.token = null;
  expect(await start()).toBe('anonymous');
  expect(opened).toEqual([]);
});

test('a stored record opens the tabs without waiting for the server', async () => {
  api.getCachedMe.mockResolvedValue(me(1));
  // Never settles, so the test would hang if the start waited for the server.
  api.getMe.mockReturnValue(new Promise(() => undefined));
  expect(await start()).toBe('authenticated');
  expect(opened).toEqual(['Tab']);
});

test.each([
  ['the server is down', [new Error('down')], 'authenticated', ['Tab'], []],
  ['one 401 is followed by an answer', [unauthorized, me(1)], 'authenticated', ['Tab'], []],
  ['one 401 is followed by silence', [unauthorized, new Error('')], 'authenticated', ['Tab'], []],
  ['two 401s agree', [unauthorized, unauthorized], 'anonymous', [], ['splash-me-401-confirmed']],
  [
    'registration was left half way',
    [me(1, { is_register_completed: 0 })],
    'authenticated',
    ['Register'],
    [],
  ],
])('when %s', async (_, answers, outcome, routes, cleared) => {
  // Queued in order: the first answer is for the first request, the second for the one that
  // follows a 401. Only two 401s in a row end the session; a 401 and then a failure without a
  // status still opens the tabs.
  for (const answer of answers) {
    if (answer instanceof Error) api.getMe.mockRejectedValueOnce(answer);
    else api.getMe.mockResolvedValueOnce(answer);
  }
  expect(await start()).toBe(outcome);
  await vi.waitFor(() => expect(opened).toEqual(routes));
  expect(session.cleared).toEqual(cleared);
});

test('a stored record of an ended session leads back to sign-in', async () => {
  api.getCachedMe.mockResolvedValue(me(1));
  api.getMe.mockRejectedValue(unauthorized);
  await start();
  // The tabs open first from the stored record; the confirmed 401 arrives behind them and leads
  // away again.
  await vi.waitFor(() => expect(opened).toEqual(['Tab', 'loginRegister']));
});

test('an answer that comes after the splash has gone changes nothing', async () => {
  let gone = false;
  api.getMe.mockImplementation(async () => {
    // Set during the request, so the earlier checks for cancelling pass and only the one after the
    // answer can stop the start.
    gone = true;
    return me(1);
  });
  expect(await start(() => gone)).toBe('cancelled');
  expect(opened).toEqual([]);
  expect(dispatch).not.toHaveBeenCalled();
});
