import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { noteSignedInAgain } from '#/backend/services/appReturn';
import { subscribeAthleteData } from '#/backend/services/changeBus';
import { persistAuthToken } from '#/backend/session/authSession';
import type { NearbyDevice } from '#/shell/chrome/deviceConnections';
import { deviceTexts } from './deviceTexts';
import { createIgpJob } from './igpJob';

/** The phone's own background sync, which computers are lent by from version 1 on. */
const native = vi.hoisted(() => ({
  workoutTransportVersion: 0,
  configure: vi.fn(async () => {}),
  start: vi.fn(async () => {}),
  status: vi.fn(async () => '{}'),
  pause: vi.fn(async () => {}),
  clear: vi.fn(async () => {}),
  beginWorkoutSession: vi.fn(async (): Promise<unknown> => 'loan'),
  renewWorkoutSession: vi.fn(async () => {}),
  endWorkoutSession: vi.fn(async () => {}),
}));
const link = vi.hoisted(() => ({ connect: vi.fn() }));

vi.mock('#/platform/nativeModules', () => ({ ownNativeModule: () => native }));
vi.mock('#/platform/device', async (load) => ({
  ...(await load<object>()),
  platformName: 'android',
}));
vi.mock('#/devices/protocols/igpsport/transport', () => ({
  createIgpTransport: () => ({ connect: link.connect, dispose: () => {} }),
}));

const OWNER = 7;
const COMPUTER: NearbyDevice = { id: 'aa', name: 'iGS520', kind: 'igp' };
const status = (fields: object) =>
  native.status.mockResolvedValue(
    JSON.stringify({ owner: '7', device: 'aa', total: 4, received: 4, queued: 4, ...fields }),
  );

let job: ReturnType<typeof createIgpJob>;

beforeEach(async () => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  await persistAuthToken('token-of-a-user');
  job = createIgpJob(OWNER);
  job.start();
});
afterEach(() => {
  job.end();
  vi.useRealTimers();
});

async function connect(): Promise<void> {
  const connecting = job.state().connect(COMPUTER);
  await vi.advanceTimersByTimeAsync(100);
  await connecting;
}

test('the background sync keeps its device, and tells the calendar of new rides', async () => {
  native.workoutTransportVersion = 0;
  const changed = vi.fn();
  const stop = subscribeAthleteData(9, changed);
  status({ phase: 'receiving', done: 3, recipient: '9', recipientName: 'Sara' });
  await connect();
  expect(native.configure).toHaveBeenCalledWith(
    ...['7', 'aa', 'token-of-a-user', expect.stringContaining('/api/v1/mobile'), '', 'fa'],
  );
  await vi.advanceTimersByTimeAsync(1000);
  expect(job.state()).toMatchObject({
    backgroundSupported: true,
    connected: true,
    canSendWorkouts: false,
    job: { phase: 'receiving', done: 3 },
    recipient: { id: 9, name: 'Sara' },
  });
  status({ phase: 'receiving', done: 4, recipient: '9' });
  await vi.advanceTimersByTimeAsync(3000);
  expect(changed).toHaveBeenCalledTimes(2);
  stop();
  status({ phase: 'complete', done: 4, device: 'another' });
  await vi.advanceTimersByTimeAsync(1000);
  expect(job.state().job.phase).toBe('receiving');
  await job.state().sendWorkout(1);
  expect([native.start.mock.calls.length, link.connect.mock.calls.length]).toEqual([1, 0]);
  job.end();
  expect(native.clear).toHaveBeenCalledWith('7');
});

test('a device that is lent out goes back when the sync has ended', async () => {
  native.workoutTransportVersion = 1;
  link.connect.mockRejectedValue(new Error('DEVICE_TIMEOUT'));
  await connect();
  expect(job.state().job).toMatchObject({ phase: 'error', error: 'DEVICE_TIMEOUT' });
  expect(native.endWorkoutSession).toHaveBeenCalledWith('7', 'aa', 'loan', true, false);

  native.beginWorkoutSession.mockResolvedValueOnce(false);
  await connect();
  expect(job.state().job.phase).toBe('paused');
  expect(link.connect).toHaveBeenCalledTimes(1);
});

test('a device is lent out for whom its unfinished sync was begun, whoever is selected', async () => {
  native.workoutTransportVersion = 1;
  link.connect.mockRejectedValue(new Error('DEVICE_TIMEOUT'));
  const items = [{ timestamp: 1, filename: 'ride.fit', size: 100 }];
  const unfinished = { device: COMPUTER, items, processed: [], recipient: { id: 9, name: 'Sara' } };
  await deviceTexts.set(`xelto:igp:${OWNER}:job`, JSON.stringify(unfinished));
  job.end();
  job = createIgpJob(OWNER);
  job.start();
  job.setRecipient({ id: 8, name: 'Reza' });
  await connect();
  expect(native.beginWorkoutSession).toHaveBeenCalledWith('7', 'aa', '9', 'Sara', false);
  await deviceTexts.remove(`xelto:igp:${OWNER}:job`);
});

test('a loan that is lost ends the sync', async () => {
  native.workoutTransportVersion = 1;
  link.connect.mockImplementation(
    (_id, _lost, _name, signal: AbortSignal) =>
      new Promise((_, reject) => {
        signal.addEventListener('abort', () => reject(new Error('DEVICE_CANCELLED')));
      }),
  );
  native.renewWorkoutSession.mockRejectedValueOnce(new Error('gone'));
  const connecting = job.state().connect(COMPUTER);
  await vi.advanceTimersByTimeAsync(20_100);
  await connecting;
  expect(job.state()).toMatchObject({ busy: false, job: { phase: 'paused' } });
});

test('the background sync goes on with the new token of a user who has signed in again', async () => {
  native.workoutTransportVersion = 0;
  await connect();
  job.setSelfStart(true);
  await vi.advanceTimersByTimeAsync(100);
  await persistAuthToken('next-token-of-the-user', { sameUser: true });
  noteSignedInAgain();
  await vi.advanceTimersByTimeAsync(100);
  expect(native.configure.mock.lastCall).toContain('next-token-of-the-user');
});

test('a session that ends while the background sync is set up leaves no token there', async () => {
  native.workoutTransportVersion = 0;
  native.configure.mockImplementationOnce(() => persistAuthToken('token-of-another') as never);
  await connect();
  expect(native.clear).toHaveBeenLastCalledWith('7');
  expect(native.start).not.toHaveBeenCalled();
});
