// @vitest-environment node
import './http/nodeXhr.fixture';
import { readdirSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { afterAll, expect, test, vi } from 'vitest';
import type { NetworkState } from '#/platform/network';
import type { openNodeFiles } from '#/platform/nodeFiles.fixture';
import type { Sandbox } from '../../sandbox/server';
import { signedInAs } from '../../sandbox/testClient';
import { ApiService } from './api/apiService';
import { callCases } from './api/calls.fixture';
import { startConnectivityMonitoring } from './http/connectivity';
import { DebugLogger } from './services/logger';
import { clearAuthSession, getStoredAuthToken, persistAuthToken } from './session/authSession';
import { isStoredCopy } from './storage/offlineReads';
import { getMe } from './store/loaders';
import { dispatch, getState } from './store/store';

/** Everything that outlives the app on a phone, in the clear, and what moves its network. */
const phone = vi.hoisted(() => ({
  texts: new Map<string, string>(),
  network: (_state: NetworkState) => {},
}));
const server = vi.hoisted(() => ({}) as { sandbox: Sandbox });

vi.mock('#/platform/kv', () => {
  const { texts } = phone;
  const open = (id: string) => ({
    get: (key: string) => texts.get(`${id} ${key}`),
    set: (key: string, text: string) => void texts.set(`${id} ${key}`, text),
    delete: (key: string) => void texts.delete(`${id} ${key}`),
    clear() {
      for (const name of texts.keys()) if (name.startsWith(`${id} `)) texts.delete(name);
    },
  });
  const { get, set, delete: remove } = open('async');
  return {
    prepareStores: async () => {},
    storesWritten: async () => {},
    openSyncStore: open,
    asyncStore: {
      get: async (key: string) => get(key) ?? null,
      set: async (key: string, text: string) => set(key, text),
      remove: async (key: string) => remove(key),
    },
  };
});
vi.mock('#/platform/files', async () => ({
  files: (await import('#/platform/nodeFiles.fixture')).openNodeFiles(),
}));
vi.mock('#/platform/network', () => ({
  probeReachability: () => {},
  subscribeNetwork: (listener: typeof phone.network) => {
    phone.network = listener;
    return () => {};
  },
}));
vi.mock('#/backend/config', async (load) => {
  const { startSandbox } = await import('../../sandbox/server');
  server.sandbox = await startSandbox({ port: 0, today: '2025-03-20' });
  const { url } = server.sandbox;
  const bases = { API_V1_URL: `${url}/api/v1`, SERVER_URL: `${url}/api/v1/mobile` };
  return { ...(await load<object>()), BASE_HOST: url, ...bases };
});

const files = (await import('#/platform/files')).files as ReturnType<typeof openNodeFiles>;

afterAll(async () => {
  files.dispose();
  await server.sandbox.close();
});

/** All that the phone holds, as somebody who finds it would read it. */
function everythingStored(): string {
  const folder = fileURLToPath(files.documents);
  const written = readdirSync(folder).map((name) => readFileSync(`${folder}/${name}`, 'utf8'));
  return [...phone.texts].flat().concat(written).join('\n');
}

const ATHLETE = 101;
const MARCH = ['2025-03-01', '2025-03-31'] as const;
const titles = async () => {
  const calendar = await ApiService.getCalenderEvents(ATHLETE, ...MARCH);
  const names = calendar.data?.flatMap(({ workouts }) => workouts?.map(({ title }) => title));
  return { names, old: isStoredCopy(calendar) };
};

test('a user signs in, plans, loses the network, signs out and leaves nothing behind', async () => {
  const { sandbox } = server;
  const stop = startConnectivityMonitoring();
  DebugLogger.configure({
    reportEndpoint: `${sandbox.url}/admin/request-logs/api/frontend-errors`,
  });
  DebugLogger.init();

  const mobile = '09120000001';
  await expect(ApiService.LoginWithPassword({ mobile, password: 'my-secret' })).rejects.toThrow();
  const answer = await ApiService.LoginWithPassword({ mobile, password: 'athlete123' });
  const token = await persistAuthToken(answer.data?.token);
  await getMe(dispatch);
  expect(getState().Me?.user?.id).toBe(ATHLETE);

  const title = 'Evening run by the river';
  expect((await titles()).names).not.toContain(title);
  const workout = { title, workout_day: '2025-03-21 00:00:00', workout_type_id: 1 };
  await ApiService.addWorkout({ user_id: ATHLETE, data: { workout, comments: null } });
  expect(await titles()).toEqual({ names: expect.arrayContaining([title]), old: false });

  const fault = { match: 'GET /api/v1/mobile/calendar/*', status: 503 };
  const steer = { headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(fault) };
  await fetch(`${sandbox.url}/sandbox/faults`, { method: 'POST', ...steer });
  await ApiService.updateSettingZone({ weight: 70 }, ATHLETE);
  expect(await titles()).toEqual({ names: expect.arrayContaining([title]), old: true });

  phone.network({ connected: false, reachable: false });
  expect(await titles()).toEqual({ names: expect.arrayContaining([title]), old: true });
  await expect(ApiService.getWorkoutDay(1)).rejects.toMatchObject({ code: 'ERR_NETWORK' });

  for (const secret of [token, title, mobile]) expect(everythingStored()).toContain(secret);
  await clearAuthSession(dispatch);
  expect(await getStoredAuthToken()).toBeNull();
  const { refresh, recording, ...slices } = getState();
  expect(new Set(Object.values(slices))).toEqual(new Set([null]));
  for (const secret of [token, title, mobile]) expect(everythingStored()).not.toContain(secret);

  const reports = JSON.stringify(sandbox.log.filter(({ path }) => path.startsWith('/admin')));
  expect(reports).toContain('503');
  for (const secret of [token, 'my-secret', mobile]) expect(reports).not.toContain(secret);

  // The next user reads nothing of what had been asked before and failed afterwards.
  DebugLogger.localError('HttpClient', `ERR /athletes/${ATHLETE}`);
  await persistAuthToken('token-of-the-next-user');
  expect(DebugLogger.getLogs()).toEqual([]);
  await clearAuthSession(dispatch);
  stop();
});

test('the sandbox knows every call of the catalogue', async () => {
  const send = await signedInAs(server.sandbox, 'athlete');
  const unknown: string[] = [];
  for (const [, , request] of callCases) {
    const [method = '', path = ''] = request?.split(' ') ?? [];
    if (!path) continue;
    const { body } = await send(method, path.startsWith('/api') ? path : `/mobile${path}`);
    if (String(body.message).startsWith('The sandbox has no')) unknown.push(path);
  }
  expect(unknown).toEqual([]);
});
