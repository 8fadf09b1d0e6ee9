// @vitest-environment node
import '#/backend/http/nodeXhr.fixture';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { clearAuthSession, persistAuthToken } from '#/backend/session/authSession';
import type { openNodeFiles } from '#/platform/nodeFiles.fixture';
import { plugRadio } from '#/platform/radio.fixture';
import { stored } from '#/platform/recordingStore.fixture';
import { outbox } from '#/rides/outbox';
import { deviceSyncPercent, type NearbyDevice } from '#/shell/chrome/deviceConnections';
import { type Air, createAir } from '../../../../sandbox/radio/air';
import { newerWatch } from '../../../../sandbox/radio/garmin/newerWatch';
import { olderWatch } from '../../../../sandbox/radio/garmin/olderWatch';
import { olderBikeComputer } from '../../../../sandbox/radio/igpsport/splitFrames';
import { bikeComputer } from '../../../../sandbox/radio/igpsport/wholeFrames';
import { rideFile } from '../../../../sandbox/radio/rides';
import type { Sandbox } from '../../../../sandbox/server';
import { type Send, signedInAs, signIn } from '../../../../sandbox/testClient';
import { createGarminJob } from './garminJob';
import { createIgpJob } from './igpJob';

const server = vi.hoisted(() => ({}) as { sandbox: Sandbox });
const texts = vi.hoisted(() => new Map<string, string>());

vi.mock('#/platform/files', async () => ({
  // Browsers keep nothing on its way.
  files: { ...(await import('#/platform/nodeFiles.fixture')).openNodeFiles(), caches: null },
}));
vi.mock('#/platform/recordingStore', () => import('#/platform/recordingStore.fixture'));
vi.mock('#/platform/kv', async (load) => ({
  ...(await load<object>()),
  asyncStore: {
    get: async (key: string) => texts.get(key) ?? null,
    set: async (key: string, text: string) => void texts.set(key, text),
    remove: async (key: string) => void texts.delete(key),
  },
}));
vi.mock('#/backend/config', async (load) => {
  const { startSandbox } = await import('../../../../sandbox/server');
  server.sandbox = await startSandbox({ port: 0 });
  const { url } = server.sandbox;
  const bases = { API_V1_URL: `${url}/api/v1`, SERVER_URL: `${url}/api/v1/mobile` };
  return { ...(await load<object>()), BASE_HOST: url, ...bases };
});

const files = (await import('#/platform/files')).files as ReturnType<typeof openNodeFiles>;

afterAll(async () => {
  stopClock();
  vi.useRealTimers();
  files.dispose();
  await server.sandbox.close();
});

const ATHLETE = 101;
const WATCH: NearbyDevice = { id: 'C0:00:00:00:00:32', name: 'Forerunner', kind: 'garmin' };
const COMPUTER: NearbyDevice = { id: 'C0:00:00:00:00:21', name: 'BSC100S', kind: 'igp' };
const OLD_COMPUTER: NearbyDevice = { id: 'C0:00:00:00:00:22', name: 'iGS520', kind: 'igp' };

/** It remembers with whom it was paired. */
const watch = newerWatch([50, 30, 10].map((hours) => rideFile(hours, 30)));
let air: Air;
let send: Send;

/** Servers and devices take their time, which passes here many times as fast. */
const stopClock = (() => {
  const { setInterval: every, clearInterval: stop } = globalThis;
  vi.useFakeTimers({
    toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
  });
  const ticking = every(() => vi.advanceTimersByTime(20), 1);
  return () => stop(ticking);
})();

beforeEach(async () => {
  const { sandbox } = server;
  sandbox.log.length = 0;
  outbox.clear();
  texts.clear();
  stored.clear();
  await files.remove(`${files.documents}/device-workouts`);
  send = await signedInAs(sandbox, 'athlete');
  await send('POST', '/sandbox/reset');
  send = await signedInAs(sandbox, 'athlete');
  await persistAuthToken(await signIn(sandbox, 'athlete'));
  watch.away = false;
  air = createAir([watch, olderWatch(), bikeComputer(), olderBikeComputer()]);
  plugRadio(air);
});

const uploads = () =>
  server.sandbox.log.filter(({ path }) => path.endsWith('upload-fit-file')).length;

interface Imported {
  status: string;
  source: string;
}

/** What came from this phone. */
async function imported(): Promise<unknown[]> {
  const { body } = await send('GET', `/mobile/workout/synced-fit-files?user_id=${ATHLETE}`);
  return body.data.items.filter(
    ({ status, source }: Imported) => status === 'processed' && source === 'fit',
  );
}

function open<Job extends { start(): void }>(job: Job): Job {
  job.start();
  return job;
}

const garminOf = (owner = ATHLETE) => open(createGarminJob(owner, true));
const OLD_WATCH: NearbyDevice = { id: 'C0:00:00:00:00:31', name: 'Edge', kind: 'garmin' };

/** Until so many files have been received. */
const received = (job: ReturnType<typeof garminOf>, count: number) =>
  vi.waitFor(() => expect(job.state().job.received).toBeGreaterThanOrEqual(count), {
    interval: 1,
    timeout: 9000,
  });

test.each([
  ['a watch', () => garminOf(), WATCH, 3],
  ['a bike computer', () => open(createIgpJob(ATHLETE)), COMPUTER, 2],
] as const)(
  'the rides of %s arrive once, and it gets the planned workouts',
  async (_, make, device, rides) => {
    const job = make();
    await job.state().connect(device as never);
    expect(job.state().job).toMatchObject({ phase: 'complete', total: rides, done: rides });
    expect(await imported()).toHaveLength(rides);
    const { plannedTotal } = job.state().job;
    expect(plannedTotal).toBeGreaterThan(0);
    expect(job.state().job.sent).toBe(plannedTotal);

    await job.state().sync();
    expect([uploads(), job.state().job.phase]).toEqual([rides, 'complete']);
  },
);

test('a sync that is cut off goes on where it was, also after the app was closed', async () => {
  const first = garminOf();
  void first.state().connect(WATCH);
  await received(first, 1);
  first.end();

  const second = garminOf();
  await vi.waitFor(() => expect(second.state().job.phase).toBe('paused'));
  expect(second.state()).toMatchObject({ restorable: true, job: { total: 3 } });
  void second.state().resume();
  await vi.waitFor(() => expect(second.state().busy).toBe(true));
  second.state().pause();
  // Pressed while the first run still lets go of the watch.
  await second.state().resume();
  expect(second.state().job).toMatchObject({ phase: 'complete', done: 3 });
  expect([uploads(), await imported()]).toEqual([3, expect.objectContaining({ length: 3 })]);
});

test('another device can be synced meanwhile, and both keep their place', async () => {
  const job = garminOf();
  const stop = job.subscribe(() => {
    if (job.state().job.received < 1) return;
    stop();
    air.breakAfter(WATCH.id, 500);
  });
  await job.state().connect(WATCH);
  expect(job.state().restorable).toBe(true);
  expect(job.state().job).toMatchObject({ phase: 'error', failedStage: 'receive' });

  await job.state().connect(OLD_WATCH);
  expect(job.state().job).toMatchObject({ phase: 'complete', total: 2 });
  await job.state().connect(WATCH);
  expect(job.state().job).toMatchObject({ phase: 'complete', done: 3 });
  expect(uploads()).toBe(5);
  expect(job.state().savedDevices.map(({ id }) => id)).toEqual([OLD_WATCH.id, WATCH.id]);
  expect(await job.state().forget(OLD_WATCH.id)).toBe(true);
  expect(job.state().savedDevices.map(({ id }) => id)).toEqual([WATCH.id]);
});

test('a device that the app looks for by itself may be away, and a press comes first', async () => {
  const job = garminOf();
  await job.state().connect(WATCH);
  const { job: before } = job.state();
  const away: NearbyDevice = { ...WATCH, id: 'C0:00:00:00:00:99' };
  const looking = job.state().connect(away, { automatic: true });
  await vi.waitFor(() => expect(job.state().reaching).toBe(true));
  job.state().pause();
  await looking;
  expect(job.state()).toMatchObject({ job: before, target: WATCH, reaching: false });

  void job.state().connect(away, { automatic: true });
  await vi.waitFor(() => expect(job.state().reaching).toBe(true));
  await job.state().sync();
  expect(job.state().job.phase).toBe('complete');
});

test('files on the phone are sent without the device, which can be removed only then', async () => {
  const job = garminOf();
  await send('POST', '/sandbox/faults', { match: 'POST */upload-fit-file', status: 503 });
  await job.state().connect(WATCH);
  expect(job.state().job).toMatchObject({ phase: 'error', error: 'DEVICE_HTTP_503' });
  expect(await job.state().forget()).toBe(false);
  await send('DELETE', '/sandbox/faults');
  watch.away = true;
  await job.state().resume();
  expect(job.state().job).toMatchObject({ phase: 'complete', done: 3 });
  expect(await job.state().forget()).toBe(true);
  expect(
    [...texts.keys(), ...stored.keys()].filter((key) => /garmin:101(?!:planned)/.test(key)),
  ).toEqual([]);
});

test.each([
  ['uploads', 'POST */upload-fit-file', 'complete', 3],
  ['all', '*', 'idle', 0],
])(
  'a sync for which %s failed is over once its rides have arrived by themselves',
  async (_, match, phase, done) => {
    const job = garminOf();
    await send('POST', '/sandbox/faults', { match, status: 503 });
    await job.state().connect(WATCH);
    expect(job.state()).toMatchObject({ restorable: true, job: { phase: 'error', queued: 0 } });
    await send('DELETE', '/sandbox/faults');
    watch.away = true;
    await vi.waitFor(() => expect(job.state().job.phase).toBe(phase), { timeout: 20_000 });
    await vi.waitFor(() => expect(job.state().busy).toBe(false));
    expect(job.state()).toMatchObject({ restorable: false, error: undefined, job: { done } });
    expect(await job.state().forget()).toBe(true);
  },
);

test('so are those of two watches, whichever was synced last', async () => {
  const job = garminOf();
  const phases = () => Object.values(job.state().deviceJobs).map(({ phase }) => phase);
  await send('POST', '/sandbox/faults', { match: 'POST */upload-fit-file', status: 503 });
  await job.state().connect(WATCH);
  await job.state().connect(OLD_WATCH);
  expect(phases()).toEqual(['error', 'error']);
  await send('DELETE', '/sandbox/faults');
  await vi.waitFor(() => expect(phases()).toEqual(['complete', 'complete']), { timeout: 20_000 });
  await vi.waitFor(() => expect(job.state().busy).toBe(false));
  expect(job.state().restorable).toBe(false);
  expect(await job.state().forget(WATCH.id)).toBe(true);
});

test('so is one whose rides arrived before its devices were asked for after a start', async () => {
  const job = garminOf();
  await send('POST', '/sandbox/faults', { match: 'POST */upload-fit-file', status: 503 });
  await job.state().connect(WATCH);
  job.end();
  await send('DELETE', '/sandbox/faults');
  outbox.pushAll();
  await vi.waitFor(async () => expect(await imported()).toHaveLength(3), { timeout: 9000 });
  await vi.waitFor(() => {
    for (const { stage } of outbox.rides.get().values()) expect(stage).toBe('saved');
  });
  outbox.clear();
  const next = garminOf();
  await vi.waitFor(() => expect(next.state().job).toMatchObject({ phase: 'complete', done: 3 }));
  await vi.waitFor(() => expect(next.state()).toMatchObject({ restorable: false, busy: false }));
});

test('so is one that was put aside for another bike computer before a start', async () => {
  const job = open(createIgpJob(ATHLETE));
  await send('POST', '/sandbox/faults', { match: 'POST */upload-fit-file', status: 503 });
  await job.state().connect(COMPUTER);
  await job.state().connect(OLD_COMPUTER);
  job.end();
  const next = open(createIgpJob(ATHLETE));
  await vi.waitFor(() => expect(next.state().pendingDevices).toEqual([COMPUTER]));
  await send('DELETE', '/sandbox/faults');
  await vi.waitFor(() => expect(next.state().pendingDevices).toEqual([]), { timeout: 20_000 });
});

test('the progress only climbs, also after a pause and while planned workouts are sent', async () => {
  const job = garminOf();
  const seen: number[] = [];
  job.subscribe(() => seen.push(deviceSyncPercent(job.state().job)));
  const falls = () => seen.filter((percent, at) => percent < (seen[at - 1] ?? 0)).length;
  void job.state().connect(WATCH);
  await received(job, 2);
  await job.state().disconnect();
  await job.state().resume();
  expect([seen.at(-1), falls()]).toEqual([100, 0]);
  // Anew, with all rides known.
  await job.state().sync();
  expect([seen.at(-1), falls()]).toEqual([100, 1]);
});

test.each([
  ['the rides', () => vi.spyOn(stored, 'set')],
  ['what is remembered of devices', () => vi.spyOn(texts, 'set')],
])('a phone without room for %s is told to be full', async (_, spy) => {
  const job = garminOf();
  const full = spy().mockImplementation(() => {
    throw Object.assign(new Error('This phone is full'), { code: 'ENOSPC' });
  });
  await job.state().connect(WATCH);
  full.mockRestore();
  expect(job.state().job).toMatchObject({ phase: 'error', error: 'DEVICE_STORAGE_ENOSPC' });
});

test('rides that the server refuses are never called synced, and a press tries all again', async () => {
  const job = garminOf();
  await send('POST', '/sandbox/faults', { match: 'POST */upload-fit-file', status: 422 });
  const refused = { phase: 'error', error: 'DEVICE_HTTP_422', done: 0, refused: 3 };
  for (const press of [() => job.state().connect(WATCH), job.state().resume, job.state().sync]) {
    await press();
    expect(job.state().job).toMatchObject(refused);
  }
  // Nobody asked for this one: it leaves them alone, and says so.
  const tried = uploads();
  await job.state().connect(WATCH, { automatic: true });
  expect([uploads(), job.state().job]).toEqual([tried, expect.objectContaining(refused)]);

  // The files are on the phone: the watch needn't be there.
  await send('DELETE', '/sandbox/faults');
  watch.away = true;
  await job.state().sync();
  await vi.waitFor(async () => expect(await imported()).toHaveLength(3), { timeout: 9000 });
  watch.away = false;
  await job.state().sync();
  expect(job.state().job).toMatchObject({ phase: 'complete', done: 3 });
});

test("a workout isn't sent while another athlete's sync is unfinished", async () => {
  const job = garminOf();
  void job.state().connect(WATCH);
  await received(job, 1);
  await job.state().disconnect();
  job.setRecipient({ id: 999, name: 'Sara' });
  await job.state().sendWorkout(1);
  expect(job.state().job).toMatchObject({ error: 'DEVICE_OTHER_JOB', failedStage: 'send' });
});

test('a sign-out ends the sync, and the next user can begin his own at once', async () => {
  const job = garminOf();
  const running = job.state().connect(WATCH);
  await received(job, 1);
  job.end();
  await clearAuthSession();
  await persistAuthToken(await signIn(server.sandbox, 'coach'));
  const next = garminOf(102);
  await running;
  expect(next.state()).toMatchObject({ savedDevices: [], restorable: false, busy: false });
  await next.state().connect(WATCH);
  expect(next.state().job).toMatchObject({ phase: 'complete', done: 3 });
});

test.each([
  [
    'a workout that the server fails to make',
    { match: 'GET */download-structured-fit', status: 500, times: 1 },
    { error: 'GARMIN_WORKOUT_EXPORT', failedStage: 'send', done: 3 },
  ],
  [
    'an athlete who has left',
    { match: 'POST */upload-fit-file', status: 403, times: 1 },
    { error: 'DEVICE_HTTP_403', failedStage: 'processing', done: 2, refused: 1 },
  ],
])('%s is told, and the next sync begins anew', async (_, fault, outcome) => {
  const job = garminOf();
  await send('POST', '/sandbox/faults', fault);
  await job.state().connect(WATCH);
  expect(job.state()).toMatchObject({ restorable: false, job: { phase: 'error', ...outcome } });
  await job.state().sync();
  const { plannedTotal: sent } = job.state().job;
  expect(job.state().job).toMatchObject({ phase: 'complete', done: 3, sent });
});
