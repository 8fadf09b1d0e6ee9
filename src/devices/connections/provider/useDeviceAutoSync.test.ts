/*
 * Drives useDeviceAutoSync with hand-made device states and a mocked phone, and checks which
 * devices are synced and in what order. devices() renders the hook switched off; draw passes it
 * new states, show also waits for the work to run, and the fake syncs put their names into one
 * shared list. The fakes don't change their own state, so a test itself draws each phase of a
 * sync, such as receiving, complete or error.
 */
import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import type {
  GarminConnectionState,
  IgpConnectionState,
  RingConnectionState,
} from '#/shell/chrome/deviceConnections';
import { useDeviceAutoSync } from './useDeviceAutoSync';

/**
 * Hoisted for the mocks below, which read the fields at each call, so a test can change them
 * later.
 */
const phone = vi.hoisted(() => ({
  allows: true,
  records: false,
  comeBack: (): void => undefined,
}));
vi.mock('#/platform/appState', () => ({
  isAppActive: () => true,
  subscribeAppFront: (listener: () => void) => {
    // Kept so that a test can bring the app to the front by calling comeBack.
    phone.comeBack = listener;
    return () => undefined;
  },
}));
vi.mock('#/platform/bluetooth', () => ({ isBluetoothAllowed: async () => phone.allows }));
vi.mock('#/backend/services/restartHolds', () => ({ isRecordingUnderWay: () => phone.records }));

beforeEach(() => void Object.assign(phone, { allows: true, records: false }));

/** An athlete's ring, bike computer and two watches, each synced in no time. */
function devices() {
  const synced: string[] = [];
  const sync = (name: string) => async () => void synced.push(name);
  const device = (id: string) => ({ id, name: id, kind: 'garmin' as const });
  const idle = { phase: 'idle' as const, total: 0, received: 0, queued: 0, done: 0 };
  const garmin = {
    job: idle,
    savedDevices: [device('first'), device('second')],
    connect: async ({ id }: { id: string }) => void synced.push(id),
  } as Partial<GarminConnectionState> as GarminConnectionState;
  const igp = {
    job: idle,
    saved: device('bike'),
    syncAutomatically: sync('bike'),
  } as Partial<IgpConnectionState> as IgpConnectionState;
  const ring = {
    saved: device('ring'),
    connected: false,
    connect: sync('ring found'),
    syncHistory: sync('ring read'),
  } as Partial<RingConnectionState> as RingConnectionState;
  // Builds new Garmin and ring objects for each draw, so a mere change of identity mustn't start a
  // sync again.
  const run = (changes: { garmin?: object; ring?: object; enabled?: boolean } = {}) => ({
    enabled: changes.enabled ?? true,
    garmin: { ...garmin, ...changes.garmin },
    ring: { ...ring, ...changes.ring },
  });
  // Off at first, so nothing is synced before the test draws the states it is about.
  const hook = renderHook(
    (props: ReturnType<typeof run>) =>
      useDeviceAutoSync(7, props.enabled, props.garmin, igp, props.ring),
    { initialProps: run({ enabled: false }) },
  );
  const settle = () => act(() => new Promise((resolve) => setTimeout(resolve, 20)));
  const draw = (changes?: Parameters<typeof run>[0]) => hook.rerender(run(changes));
  return {
    synced,
    draw,
    settle,
    async show(changes?: Parameters<typeof run>[0]) {
      draw(changes);
      await settle();
    },
  };
}

/**
 * Ring, bike computer, then the watches in their saved order. The ring counts twice, since its
 * fake stays unconnected and is connected before it is read.
 */
const ROUND = ['ring found', 'ring read', 'bike', 'first', 'second'];

test('each device is synced once, in turn, and again when the app is back', async () => {
  const { synced, show, settle } = devices();
  await show();
  expect(synced).toEqual(ROUND);
  await show();
  expect(synced).toHaveLength(ROUND.length);
  act(() => phone.comeBack());
  await settle();
  expect(synced).toEqual([...ROUND, ...ROUND]);
});

test('a sync that the user began counts as that of the device, and the others wait for it', async () => {
  const { synced, show } = devices();
  const target = { id: 'first' };
  await show({ garmin: { target, busy: true, job: { phase: 'receiving' } } });
  expect(synced).toEqual([]);
  // The link still closes.
  await show({ garmin: { target, busy: true, job: { phase: 'complete' } } });
  expect(synced).toEqual([]);
  await show({ garmin: { target, busy: false, job: { phase: 'complete' } } });
  // The watch that the user synced is left out of this round.
  expect(synced).toEqual(ROUND.filter((name) => name !== 'first'));
});

const target = { id: 'first' };

test.each([
  [
    'a watch',
    { garmin: { target, busy: true, job: { phase: 'receiving' } } },
    { garmin: { target, busy: false, job: { phase: 'error' } } },
  ],
  ['a ring', { ring: { syncing: true } }, { ring: { syncing: false, syncFailed: true } }],
])(
  'what broke off of %s while the phone was locked goes on, once, when the app is back',
  async (_, atWork, failed) => {
    const { synced, show } = devices();
    await show(atWork);
    // The return comes while the sync still seems to run, so its failure shows only afterwards and
    // must still earn the device another try.
    act(() => phone.comeBack());
    // A step forward, before the phone notices that the link is gone.
    await show(atWork);
    expect(synced).toEqual([]);
    await show(failed);
    expect(synced).toEqual(ROUND);
    // A second failure without a new return earns no further try.
    await show(atWork);
    await show(failed);
    expect(synced).toEqual(ROUND);
  },
);

test('nothing is synced for whoever signs out while the phone says whether it may', async () => {
  const { synced, draw, settle } = devices();
  draw();
  // Comes before the promise of the permission has settled, so the hook must look again after its
  // wait.
  draw({ enabled: false });
  await settle();
  expect(synced).toEqual([]);
});

test.each([
  ['without the permission', { allows: false }],
  ['during a recording', { records: true }],
])('nothing is synced %s', async (_, changes) => {
  Object.assign(phone, changes);
  const { synced, show } = devices();
  await show();
  expect(synced).toEqual([]);
});
