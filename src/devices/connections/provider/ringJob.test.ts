/*
 * Runs the ring job against a made-up transport, upload and cipher. jobWith builds and starts a
 * job whose ring behaves as its script says; the tests then act through the functions in
 * job.state() and look at the state or the store. Some of the work isn't awaited by those
 * functions, so a test settles before it looks at the outcome. All jobs belong to user 7 and share
 * their keys, which are emptied before each test.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import type { RingHistory } from '#/devices/protocols/ring/history';
import type { RingProgress } from '#/devices/protocols/ring/readHistory';
import { ringHistory, ringRecord } from '#/devices/protocols/ring/records.fixture';
import { RingError } from '#/devices/protocols/ring/ringError';
import type { RingTransport } from '#/devices/protocols/ring/transport';
import { fromBase64, toBase64 } from '#/platform/base64';
import { asyncStore } from '#/platform/kv';
import { createRingJob } from './ringJob';

/**
 * Hoisted, as the mocks below are moved above the imports and need it there; a test swaps send to
 * change the server's answer even for a job that already runs.
 */
const server = vi.hoisted(() => ({ send: async (): Promise<void> => undefined }));
vi.mock('#/devices/protocols/ring/healthUpload', () => ({ syncRingHealth: () => server.send() }));
vi.mock('#/platform/cipher', () => ({
  openTextCipher: async () => ({
    encrypt: async (text: string) => `xenc1:${toBase64(new TextEncoder().encode(text))}`,
    decrypt: async (text: string) => new TextDecoder().decode(fromBase64(text.slice(6))),
  }),
}));

const RING = { id: 'ring', name: 'R02_1A2B' };
const KEY = 'xelto:ring:7';
const HISTORY = `${KEY}:history:ring`;

const battery = { level: 80, charging: false };
const week = () =>
  ringHistory('2024-05-10T12:00:00.000Z', [ringRecord('stress:2024-05-10', { values: [30] })]);

interface Script {
  battery?: () => Promise<typeof battery>;
  history?: (progress: RingProgress) => Promise<RingHistory>;
  connect?: () => Promise<void>;
}

function jobWith(script: Script = {}, reconnects = false) {
  // What the fake notes for the tests: how to report a lost link, whether it was disconnected, and
  // how often its transport was disposed of.
  const ring = { lose: () => {}, left: false, disposed: 0 };
  const transport: RingTransport = {
    async scan(found) {
      found({ ...RING, rssi: -80 });
      found({ id: 'other', name: 'R06', rssi: -70 });
      found({ ...RING, rssi: -60 });
    },
    stopScan: () => undefined,
    async connect(_, lost) {
      ring.lose = lost;
      await script.connect?.();
      return {
        readBattery: script.battery ?? (async () => battery),
        readHistory: (progress = () => undefined) =>
          (script.history ?? (async () => week()))(progress),
        disconnect: async () => {
          ring.left = true;
        },
      };
    },
    async dispose() {
      ring.disposed += 1;
    },
  };
  // The factory returns the same transport at each call, so disposed adds up over the whole job.
  const job = createRingJob(7, () => transport, reconnects);
  job.start();
  return { job, ring };
}

/**
 * Waits in real time, since connect starts the sync without waiting for it.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve, 20));

beforeEach(async () => {
  server.send = async () => undefined;
  for (const key of [KEY, HISTORY, `${KEY}:step-goal`]) await asyncStore.remove(key);
});

it('lists each ring once, by its newest report', async () => {
  const { job } = jobWith();
  await job.state().scan();
  // The second report of the ring replaces the first and moves it to the end, hence the other one
  // comes first.
  expect(job.state().devices.map(({ id, rssi }) => [id, rssi])).toEqual([
    ['other', -70],
    ['ring', -60],
  ]);
});

it('remembers a ring, keeps what it read out of sight, and has it again at the next start', async () => {
  const { job } = jobWith();
  await job.state().connect(RING);
  await settle();
  expect(job.state()).toMatchObject({ connected: true, battery, syncFailed: false, error: null });
  expect(job.state().processedAt).not.toBeNull();
  // The mocked cipher writes Base64, so the readable key of the record mustn't show up in the
  // store.
  expect(await asyncStore.get(HISTORY)).not.toContain('stress');
  job.end();

  const { job: next } = jobWith({}, true);
  const recalled: unknown[] = [];
  // Gathers the history at each change once recalled is true; a null among them would be a moment
  // in which the ring seems to have none.
  next.subscribe(() => next.state().recalled && recalled.push(next.state().history));
  expect(next.state().recalled).toBe(false);
  await settle();
  expect(next.state()).toMatchObject({ saved: RING, connected: true, syncProgress: 0 });
  expect(next.state().history?.records).toHaveLength(1);
  expect(recalled).not.toContain(null);
});

it.each<[string, Script, object]>([
  [
    'goes while its battery is read',
    { battery: () => Promise.reject(new RingError('connection')) },
    { connected: false, error: 'connection', connecting: null },
  ],
  [
    'gives nothing but failures',
    {
      history: async () =>
        ringHistory('2024-05-10', [], { failures: [{ key: 'sleep', reason: 'timeout' }] }),
    },
    { connected: true, syncFailed: true, history: null },
  ],
])('tells of a ring that %s', async (_, script, expected) => {
  const { job } = jobWith(script);
  await job.state().connect(RING);
  await settle();
  expect(job.state()).toMatchObject(expected);
});

it('takes a ring that was never worn for read, and a refused upload for a failure', async () => {
  server.send = async () => {
    throw new Error('RING_NO_RECORDS');
  };
  const { job } = jobWith();
  await job.state().connect(RING);
  await settle();
  // RING_NO_RECORDS is swallowed by the upload, whereas the other message below reaches the catch
  // of syncHistory.
  expect(job.state().syncFailed).toBe(false);

  server.send = async () => {
    throw new Error('RING_RECEIPT_INVALID');
  };
  await job.state().syncHistory();
  expect(job.state()).toMatchObject({ syncFailed: true, processedAt: null });
});

it('has synced once the server gets what was read without a line', async () => {
  const line = new Error('There is no line');
  server.send = () => Promise.reject(line);
  let history = async () => week();
  const { job } = jobWith({ history: () => history() });
  await job.state().connect(RING);
  await settle();
  job.sendAgain();
  await settle();
  expect(job.state()).toMatchObject({ syncFailed: true, processedAt: null });
  server.send = async () => undefined;
  job.sendAgain();
  await settle();
  expect(job.state()).toMatchObject({ syncFailed: false, processedAt: expect.any(String) });

  // What the ring itself kept back isn't there yet.
  history = () => Promise.reject(new RingError('timeout'));
  // The earlier history is still there and sendAgain uploads it with success, yet the failure
  // stays, because that history isn't what this last sync was to read.
  await job.state().syncHistory();
  job.sendAgain();
  await settle();
  expect(job.state()).toMatchObject({ syncFailed: true, processedAt: null });
});

it('lets a press take the place of its own attempt, which leaves no error', async () => {
  await asyncStore.set(KEY, JSON.stringify(RING));
  let isAway = true;
  // While isAway is true, connecting never settles, as with a ring out of reach.
  const { job, ring } = jobWith(
    { connect: () => (isAway ? new Promise(() => {}) : Promise.resolve()) },
    true,
  );
  await settle();
  expect(job.state()).toMatchObject({ reaching: true, connecting: 'ring' });
  isAway = false;
  await job.state().connect({ id: 'other', name: 'R06' }, { sync: false });
  expect(job.state()).toMatchObject({ connected: true, reaching: false, saved: { id: 'other' } });
  // Giving up the first attempt disposes of its transport; the press then asks for one again.
  expect(ring.disposed).toBe(1);
});

it('is not forgotten while it is read', async () => {
  let finish = (_: RingHistory) => {};
  const { job } = jobWith({ history: () => new Promise((resolve) => (finish = resolve)) });
  await job.state().connect(RING);
  await settle();
  // finish hasn't been called for this reading yet, so the sync is still under way.
  expect(await job.state().forget()).toBe(false);
  finish(week());
  await settle();
  expect(await job.state().forget()).toBe(true);
  expect(job.state()).toMatchObject({ saved: null, history: null });
  expect(await asyncStore.get(KEY)).toBeNull();
  // Only the ring itself is forgotten; its readings stay under their own key.
  expect(await asyncStore.get(HISTORY)).not.toBeNull();
});

it('lets a ring go that falls silent while it is read', async () => {
  // Only the date is fake, so the timer in settle still runs while the clock jumps.
  vi.useFakeTimers({ toFake: ['Date'] });
  let asked = 0;
  const { job, ring } = jobWith({
    async history(progress) {
      while (!ring.left) {
        // Each step comes 15 seconds after the last, above the 14 seconds allowed, so the second
        // one in a row makes the job disconnect and ends this loop.
        vi.setSystemTime(Date.now() + 15_000);
        asked += 1;
        progress(asked, 28);
      }
      return week();
    },
  });
  await job.state().connect(RING);
  await settle();
  vi.useRealTimers();
  expect(asked).toBe(2);
  // What it gave before is kept.
  expect(job.state()).toMatchObject({ connected: false, syncing: false, syncFailed: false });
});

it.each([0, 100_001, 12.5])('refuses %d as a step goal', async (steps) => {
  const { job } = jobWith();
  expect(await job.state().saveStepGoal(steps)).toBe(false);
  expect(await job.state().saveStepGoal(10_000)).toBe(true);
  expect(await asyncStore.get(`${KEY}:step-goal`)).toBe('10000');
});
