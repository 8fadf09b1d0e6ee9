import { expect, test, vi } from 'vitest';
import type { NearbyDevice } from '#/shell/chrome/deviceConnections';
import { createDeviceSync, NO_SYNC } from './deviceSync';
import { createLiveState } from './liveState';
import type { SyncState } from './syncAttempt';

vi.mock('./upload', () => ({ deviceWorkoutImports: async () => [] }));
vi.mock('./deviceTexts', () => ({
  deviceTexts: { get: async () => null, set: async () => undefined, remove: async () => undefined },
}));

const WATCH: NearbyDevice = { id: 'watch', name: 'Edge', kind: 'garmin' };

test('a press syncs for whoever was selected then, also when it has to wait', async () => {
  const nothing = async () => undefined;
  const athletes: number[] = [];
  let hangUp = () => {};
  const live = createLiveState<SyncState>(NO_SYNC);
  const sync = createDeviceSync({
    owner: 1,
    state: live.get,
    show: live.set,
    reached: nothing,
    shelf: {
      hold: nothing,
      clear: nothing,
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
    connect: async () => ({
      device: WATCH,
      list: async () => [],
      download: async () => new Uint8Array(),
      sendWorkout: nothing,
      close: () => new Promise((resolve) => (hangUp = resolve)),
    }),
  });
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
