/*
 * Drives the whole panel through its buttons, with the discovery, the Bluetooth checks and the
 * settings link mocked, and checks what it shows and which connection calls it makes. Each test
 * lays its own device states over the `noDevices` fixture and rerenders with others to play a
 * change. Found devices are reported through `air.found`, which does nothing until a search has
 * set it. Presses wait for the promises they start, since scans and connects end asynchronously.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { GET_ATHLETE, GET_ME, RESET_ATHLETE } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { GarminConnection, IgpConnection } from '#/shell/chrome/deviceConnections';
import { noDevices } from './devices.fixture';
import type { Devices } from './figures';
import { ScannableDevicesPanel } from './ScannableDevicesPanel';

/**
 * Vitest moves the mock factories above the imports, so what they share with the tests has to be
 * hoisted too.
 */
const air = vi.hoisted(() => ({
  found: (_device: object): void => undefined,
  refusal: '',
  openSettings: vi.fn(async () => undefined),
}));
vi.mock('./discovery', () => ({
  createNearbyDiscovery: () => ({
    // Resolves without calling the finish callback, so a search goes on until something stops it.
    // A refusal rejects instead, and `useSearch` passes its message on as the failure code.
    scan: async (found: typeof air.found) => {
      if (air.refusal) throw new Error(air.refusal);
      air.found = found;
    },
    stop: () => undefined,
  }),
}));
vi.mock('#/platform/links', async (original) => ({
  ...(await original<object>()),
  openAppSettings: air.openSettings,
}));
vi.mock('#/platform/bluetooth', () => ({
  hasBluetooth: async () => true,
  // An unasked sync checks this first and would never reach `connect` if it were false.
  isBluetoothAllowed: async () => true,
}));

const watch = { id: 'w', name: 'Edge 540', kind: 'garmin' } as const;
const bike = { id: 'i', name: 'iGS800', kind: 'igp' } as const;
const frame = { x: 0, y: 0, width: 390, height: 844 };
const metrics = { frame, insets: { top: 0, left: 0, right: 0, bottom: 0 } };

/**
 * Lets a test name just the fields it cares about, family by family.
 */
type Changes = { [Family in keyof Devices]?: Partial<Devices[Family]> };

function panel({ garmin, igp, ring }: Changes, autoSyncActive = false) {
  return (
    <SafeAreaProvider initialMetrics={metrics}>
      <GarminConnection value={{ ...noDevices.garmin, ...garmin }}>
        <IgpConnection value={{ ...noDevices.igp, ...igp }}>
          <ScannableDevicesPanel
            ring={{ ...noDevices.ring, ...ring }}
            autoSyncActive={autoSyncActive}
          />
        </IgpConnection>
      </GarminConnection>
    </SafeAreaProvider>
  );
}

/**
 * Waits ten real milliseconds inside `act`, so that promise chains and the renders they cause are
 * over before the next check.
 */
const settle = () => act(() => new Promise((resolve) => setTimeout(resolve, 10)));
const press = async (name: string) => {
  fireEvent.click(screen.getByRole('button', { name }));
  await settle();
};

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});
beforeEach(() => void dispatch({ type: GET_ME, payload: { user: { id: 7 } } }));
// The store is shared by the tests: an athlete chosen in one would otherwise still be the
// recipient in the next.
afterEach(() => {
  cleanup();
  dispatch({ type: RESET_ATHLETE });
});

/**
 * With 2 of 2 received in this phase the job counts as transferred: it is still busy, but no
 * longer locks the scan.
 */
const uploading = { phase: 'uploading', total: 2, received: 2, queued: 1, done: 0 } as const;

test.each<[string, Changes]>([
  ['a bike computer', { igp: { saved: bike, job: uploading } }],
  ['a watch', { garmin: { target: { ...watch, id: 'first' }, job: uploading } }],
])('a search lists each device once, and none is connected while %s still works', async (_, at) => {
  // Watched in both cases, as the press below is on a watch. In the second case that watch has
  // another id than the one at work.
  const connect = vi.fn(async () => undefined);
  render(panel({ ...at, garmin: { ...at.garmin, connect } }));
  // Its files are on the phone: the radio is free.
  await press('Add device');
  act(() => {
    air.found(watch);
    air.found({ ...bike, id: 'other', name: 'BSC200' });
    air.found(watch);
  });
  const found = screen.getAllByRole('button', { name: /^Connect / });
  // A repeated report drops the earlier entry and adds the device at the end, so Edge 540, BSC200,
  // Edge 540 leaves BSC200 first.
  expect(found.map((row) => row.getAttribute('aria-label'))).toEqual([
    'Connect BSC200',
    'Connect Edge 540',
  ]);
  // The busy job makes the panel's `connect` set `DEVICE_OTHER_JOB` and return before it reaches
  // the device.
  await press('Connect Edge 540');
  expect(screen.getByText(/^Resume the previous device sync/)).toBeTruthy();
  expect(connect).not.toHaveBeenCalled();
});

// Received equals total here as well, but the phase `sending` keeps the job from counting as
// transferred, so the scan stays locked.
test('a device whose rides are all known keeps the radio while it gets its workouts', async () => {
  const job = { ...uploading, phase: 'sending', queued: 2, done: 2 } as const;
  render(panel({ garmin: { target: watch, savedDevices: [watch], job } }));
  const add = screen.getByRole('button', { name: 'Add device' });
  expect(add.getAttribute('aria-disabled')).toBe('true');
});

// `DEVICE_SCAN` fits no rule of the failure texts and reads as `other`; `DEVICE_PERMISSION` is the
// one that counts as a refusal.
test('a search that was not allowed leads to the settings, another failure does not', async () => {
  render(panel({}));
  for (const [refusal, leads] of [
    ['DEVICE_SCAN', 0],
    ['DEVICE_PERMISSION', 1],
  ] as const) {
    air.refusal = refusal;
    // The first failed search has begun all the same, so the button has changed its label by the
    // second round.
    await press(refusal === 'DEVICE_SCAN' ? 'Add device' : 'Scan again');
    expect(screen.queryAllByRole('button', { name: 'Open settings' })).toHaveLength(leads);
  }
  await press('Open settings');
  expect(air.openSettings).toHaveBeenCalledOnce();
  // Left in place, the refusal would fail the searches of the tests that follow.
  air.refusal = '';
});

// With 2 received and 1 queued, one file is on this phone alone, so the removal is hindered as
// `unfinished` and confirming does nothing.
test('a device stays while files of it lie on this phone alone, or its removal fails', async () => {
  const forget = vi.fn(async () => false);
  const job = { phase: 'paused', total: 4, received: 2, queued: 1, done: 1 } as const;
  const igp = { saved: bike, restorable: true, forget, job };
  const { rerender } = render(panel({ igp }));
  await press('Remove iGS800 connection');
  expect(screen.getByText(/^This device has an unfinished sync/)).toBeTruthy();
  await press('Remove connection');
  expect(forget).not.toHaveBeenCalled();

  // Now 2 received are 2 queued: the hindrance is gone, `forget` is called, and its `false` shows
  // as the alert.
  rerender(panel({ igp: { ...igp, job: { ...job, queued: 2 } } }));
  await press('Remove connection');
  expect(screen.getByRole('alert').textContent).toMatch(/^Could not remove/);
  forget.mockResolvedValue(true);
  await press('Remove connection');
  // The press made under the hindrance doesn't count: one call failed and one succeeded.
  expect(forget).toHaveBeenCalledTimes(2);
  expect(screen.queryByRole('alert')).toBeNull();
});

// The ring's sync makes `anyBusy` true, which holds the watch back. `automatic: false` matters
// too, since the panel starts no sync of its own for a watch that has it set.
test('each visit syncs a coach’s watch once, as soon as the ring is read', async () => {
  const connect = vi.fn(async () => undefined);
  const garmin = { target: watch, savedDevices: [watch], automatic: false, connect };
  const reading = { saved: { id: 'r', name: 'R02' }, syncing: true };
  const { rerender } = render(panel({ garmin, ring: reading }, true));
  await settle();
  expect(connect).not.toHaveBeenCalled();
  // The first `true` syncs and the second finds the visit served. `false` ends the visit, so the
  // last `true` syncs again: two calls in all.
  for (const isInFront of [true, true, false, true]) {
    rerender(panel({ garmin }, isInFront));
    await settle();
  }
  expect(connect).toHaveBeenCalledTimes(2);
});

// Athlete 9 isn't user 7, so the sync isn't the coach's own: the panel opens the watch's screen
// but waits for a press.
test('a coach who has chosen an athlete reads into whose calendar a press brings the rides', async () => {
  dispatch({ type: GET_ATHLETE, payload: { id: 9, full_name: 'Sara' } });
  const [connect, sync] = [vi.fn(async () => undefined), vi.fn(async () => undefined)];
  const garmin = { target: watch, savedDevices: [watch], automatic: false, connect, sync };
  const { rerender } = render(panel({ garmin }, true));
  await settle();
  const says = (id: string) => screen.getByTestId(id).textContent;
  expect(says('garmin-sync-recipient')).toBe('Syncing to: Sara');
  expect(connect).not.toHaveBeenCalled();
  await press('Receive and sync workouts');
  expect(connect).toHaveBeenCalledTimes(1);

  await press('Back to connections');
  expect(says('nearby-saved-garmin')).toContain('Syncing to: Sara');
  // The card of the current target calls `sync`; `connect` is for a remembered watch that isn't
  // the target.
  await press('Edge 540');
  expect(sync).toHaveBeenCalledTimes(1);

  // An unfinished sync goes on for whom it was begun.
  await press('Back to connections');
  // `restorable` makes the sync unfinished, so the recipient kept with it goes before the athlete
  // chosen now.
  const recipient = { id: 8, name: 'Reza' };
  rerender(panel({ garmin: { ...garmin, restorable: true, recipient } }, true));
  expect(says('nearby-saved-garmin')).toContain('Syncing to: Reza');
  // Not so one that is found. A ring tells of its owner alone.
  await press('Add device');
  act(() => {
    air.found(bike);
    air.found({ id: 'r', name: 'R02', kind: 'ring' });
  });
  // The one match is the bike computer: the ring names nobody, and the saved watch still has Reza.
  expect(screen.getAllByText('Syncing to: Sara')).toHaveLength(1);
});
