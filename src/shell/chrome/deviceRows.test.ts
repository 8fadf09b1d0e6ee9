import { beforeAll, expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import {
  type DeviceSyncJob,
  deviceSyncPercent,
  type GarminConnectionState,
  type IgpConnectionState,
  type RingConnectionState,
} from './deviceConnections';
import { type DeviceRow, deviceRows, summarise } from './deviceRows';

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});

const job = (changes: Partial<DeviceSyncJob> = {}): DeviceSyncJob => ({
  phase: 'idle',
  total: 0,
  received: 0,
  queued: 0,
  done: 0,
  ...changes,
});

const halfway = {
  plannedTotal: 3,
  sent: 3,
  total: 2,
  received: 1,
  queued: 1,
  bytes: 50,
  size: 100,
};

test.each([
  [{}, 0],
  [{ phase: 'complete' }, 100],
  [{ ...halfway, phase: 'receiving' }, 61],
  [{ ...halfway, phase: 'uploading' }, 55],
  [{ phase: 'waiting', total: 2, received: 2, queued: 2, done: 2 }, 99],
] as const)('the sync %o has come to %i percent', (changes, percent) => {
  expect(deviceSyncPercent(job(changes))).toBe(percent);
});

test.each([
  [['complete', 'sending'], 'sending', true],
  [['idle', 'waiting', 'error'], 'error', false],
  [['complete', 'idle'], 'idle', false],
  [['complete', 'complete'], 'complete', false],
] as const)('of %j the header tells %s', (phases, phase, busy) => {
  const rows = phases.map((each, at) => ({ phase: each, percent: at }) as DeviceRow);
  expect(summarise(rows)).toMatchObject({ phase, busy });
});

test('every family of devices has its rows', () => {
  const watch = { id: 'w', name: 'Watch', kind: 'garmin' } as const;
  const bike = { id: 'b', name: 'Bike', kind: 'garmin' } as const;
  const connect = vi.fn(async () => undefined);
  const garmin: Partial<GarminConnectionState> = {
    savedDevices: [watch, bike],
    target: bike,
    job: job({ phase: 'sending', plannedTotal: 2, sent: 1, total: 4, done: 3 }),
    deviceJobs: { b: job({ phase: 'error' }) },
    recipient: { id: 1, name: 'Sara' },
    connect,
    sendWorkout: connect,
  };
  const igp: Partial<IgpConnectionState> = {
    saved: { id: 'i', name: 'iGS', kind: 'igp' },
    job: job({ phase: 'complete' }),
    workoutSupport: 'unsupported',
    canSendWorkouts: false,
    syncAll: connect,
    sendWorkout: connect,
  };
  const ring: Partial<RingConnectionState> = {
    saved: { id: 'r', name: 'Ring' },
    connected: false,
    syncing: true,
    syncProgress: 100,
    syncFailed: true,
    processing: false,
    processedAt: '2027-01-01',
    connect,
    syncHistory: connect,
  };
  const rows = deviceRows(
    garmin as GarminConnectionState,
    igp as IgpConnectionState,
    ring as RingConnectionState,
  );
  expect(rows.map(({ name, phase, percent }) => [name, phase, percent])).toEqual([
    ['Watch', 'idle', 0],
    ['Bike', 'sending', 28],
    ['iGS', 'complete', 100],
    ['Ring', 'receiving', 99],
  ]);
  expect(rows.map(({ details }) => details)).toEqual([
    undefined,
    'Workouts sent: 1/2 · Activities ready: 3/4 · Sara',
    'Workouts sent: 0/0 · Activities ready: 0/0 · Workout sending unavailable',
    undefined,
  ]);
  rows[0]?.retry();
  expect(connect).toHaveBeenCalledWith(watch);
});
