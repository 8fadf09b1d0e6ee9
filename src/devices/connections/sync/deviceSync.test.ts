import { expect, test, vi } from 'vitest';
import { sleep } from '#/platform/sleep';
import { rideId } from '#/rides/fileRides';
import { outbox } from '#/rides/outbox';
import type { Ride } from '#/rides/ride';
import type { NearbyDevice } from '#/shell/chrome/deviceConnections';
import type { DeviceSyncCheckpoint } from './checkpoint';
import { createDeviceSync, NO_SYNC } from './deviceSync';
import { createLiveState } from './liveState';
import type { SyncState } from './syncAttempt';

vi.mock('./upload', () => ({ deviceWorkoutImports: async () => [] }));
vi.mock('./deviceTexts', () => ({
  deviceTexts: { get: async () => null, set: async () => undefined, remove: async () => undefined },
}));

const WATCH: NearbyDevice = { id: 'watch', name: 'Edge', kind: 'garmin' };

const nothing = async () => undefined;

function openSync(connect: Parameters<typeof createDeviceSync>[0]['connect'] = vi.fn()) {
  const athletes: number[] = [];
  const live = createLiveState<SyncState>(NO_SYNC);
  const sync = createDeviceSync({
    owner: 1,
    state: live.get,
    show: live.set,
    reached: nothing,
    shelf: {
      hold: nothing,
      clear: () => sleep(1),
      park: nothing,
      parked: async () => null,
      drop: nothing,
    },
    family: {
      kind: 'garmin',
      tag: 'Test',
      asksForWorkouts: false,
      deservesNewLink: () => false,
      pushWorkouts: async ({ athlete }) => void athletes.push(athlete),
    },
    connect,
  });
  return { sync, live, athletes };
}

/** With a watch that hangs up no sooner than it is told to. */
function openSlowSync() {
  let hangUp = () => {};
  const sync = openSync(async () => ({
    device: WATCH,
    list: async () => [],
    download: async () => new Uint8Array(),
    sendWorkout: nothing,
    close: () => new Promise((resolve) => (hangUp = resolve)),
  }));
  return { ...sync, hangUp: () => hangUp() };
}

test('a press syncs for whoever was selected then, also when it has to wait', async () => {
  const { sync, live, athletes, hangUp } = openSlowSync();
  sync.setRecipient({ id: 7, name: 'Sara' });
  void sync.start({ device: WATCH });
  await vi.waitFor(() => expect(live.get().job.phase).toBe('complete'));

  const second = sync.start({ device: WATCH });
  sync.setRecipient({ id: 8, name: 'Reza' });
  hangUp();
  await vi.waitFor(() => expect(athletes).toHaveLength(2));
  hangUp();
  await second;
  expect(athletes).toEqual([7, 7]);
});

test('what came of a sync for one athlete is never said of the next', async () => {
  const link = { device: WATCH, list: async () => [], download: vi.fn(), sendWorkout: nothing };
  const connect = vi.fn().mockResolvedValue({ ...link, close: nothing });
  const { sync, live } = openSync(connect);
  const seen: unknown[] = [];
  live.subscribe(() => seen.push(`${live.get().recipient?.name} ${live.get().job.phase}`));
  sync.setRecipient({ id: 7, name: 'Sara' });
  await sync.start({ device: WATCH });
  expect(live.get().job.phase).toBe('complete');
  sync.setRecipient({ id: 8, name: 'Reza' });
  expect(live.get().job.phase).toBe('idle');

  connect.mockRejectedValue(new Error('away'));
  await sync.start({ device: WATCH });
  expect(seen).toContain('Reza connecting');
  expect(seen.at(-1)).toBe('Reza error');
  // The next one is chosen while it still works.
  connect.mockResolvedValue({ ...link, close: nothing });
  const running = sync.start({ device: WATCH });
  sync.setRecipient({ id: 7, name: 'Sara' });
  await running;
  expect(live.get().job.phase).toBe('idle');
});

const RIDE = { timestamp: 1, filename: 'ride.fit', size: 100, startedAt: '' };
const UNFINISHED: DeviceSyncCheckpoint = {
  version: 1,
  device: WATCH,
  items: [RIDE],
  processed: [],
};

function arrive(stage: Ride['stage']): void {
  const id = rideId({ athleteId: 1, name: RIDE.filename, size: RIDE.size });
  outbox.rides.set(new Map([[id, { id, athleteId: 1, stage }]]));
}

test.each<[string, Partial<SyncState['job']>, Partial<DeviceSyncCheckpoint>, string]>([
  ['ends a pause', {}, {}, 'complete'],
  ['ends a failed upload', { phase: 'error', failedStage: 'processing' }, {}, 'complete'],
  ['mends no device', { phase: 'error', failedStage: 'receive' }, {}, 'error'],
  ['sends no chosen workout', {}, { plansPending: true, workoutIds: [5] }, 'paused'],
  ['says nothing where none was open', { done: 1 }, {}, 'paused'],
])('the last ride that arrives by itself %s', async (_, shown, more, phase) => {
  arrive('processing');
  const { sync, live } = openSync();
  sync.restore({ ...UNFINISHED, ...more });
  live.set({ job: { ...live.get().job, sent: 2, ...shown } });
  arrive('saved');
  await vi.waitFor(() => expect(live.get().busy).toBe(false));
  const job = { phase, done: 1, sent: 2 };
  expect(live.get()).toMatchObject({ restorable: phase !== 'complete', job });
});

test('a watch gets the workouts that were changed during a pause', async () => {
  arrive('processing');
  const { sync, live, athletes } = openSync();
  sync.restore({ ...UNFINISHED, plansPending: false });
  const resumed = sync.start({ device: WATCH, resume: true });
  await vi.waitFor(() => expect(live.get().job.phase).toBe('processing'));
  arrive('saved');
  await resumed;
  expect(athletes).toEqual([1]);
  expect(live.get().job.phase).toBe('complete');
});

test('an unfinished sync that names nobody goes on for the user, whoever is selected', async () => {
  arrive('processing');
  const { sync, athletes } = openSync();
  sync.restore(UNFINISHED);
  sync.setRecipient({ id: 7, name: 'Sara' });
  const resumed = sync.start({ device: WATCH, resume: true });
  await vi.waitFor(() => expect(athletes).toEqual([1]));
  arrive('saved');
  await resumed;
});

test('a press that waits for a run to end begins, also where the last ride arrives just then', async () => {
  arrive('processing');
  const { sync, live, athletes, hangUp } = openSlowSync();
  sync.restore(UNFINISHED);
  void sync.start({ device: WATCH });
  await vi.waitFor(() => expect(live.get().job.phase).toBe('processing'));
  void sync.pause();
  const pressed = sync.start({ device: WATCH });
  arrive('saved');
  hangUp();
  await vi.waitFor(() => expect(athletes).toEqual([1, 1]));
  hangUp();
  await pressed;
  expect(live.get().job.phase).toBe('complete');
});
