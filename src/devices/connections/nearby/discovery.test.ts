/*
 * Tests the search for nearby devices against a fake radio and a fake native module.
 * Announcements, answers and failures happen only when a test triggers them, and fake timers stand
 * in for the length of a search. `search()` collects finds and endings as plain strings, so each
 * test compares whole lists, which also shows that nothing extra was reported.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { FoundDevice, Radio } from '#/platform/bluetoothRadio';
import { plugRadio } from '#/platform/radio.fixture';
import { createNearbyDiscovery } from './discovery';

/**
 * Vitest moves `vi.mock` calls above the imports, so what their factories use has to be hoisted
 * with them.
 */
const phone = vi.hoisted(() => ({
  allows: true,
  asked: Promise.resolve(),
  session: '',
  classic: (_find: object): void => undefined,
}));
vi.mock('#/platform/bluetooth', async (original) => ({
  ...(await original<object>()),
  // Waits for `asked` before answering, which lets a test keep the permission question open. The
  // rest of the module stays real.
  askBluetoothPermission: async () => {
    await phone.asked;
    return phone.allows;
  },
}));
vi.mock('#/platform/nativeModules', () => ({
  ownNativeModule: () => ({
    // Keeps the session name, because finds are accepted only under the name of the running
    // search.
    startDiscovery: async (session: string) => {
      phone.session = session;
    },
    stopDiscovery: async () => undefined,
  }),
  // The returned function doesn't drop the listener, so `phone.classic` can still be called after
  // a search has ended.
  onOwnNativeEvent: (_: string, __: string, listener: typeof phone.classic) => {
    phone.classic = listener;
    return () => undefined;
  },
}));

/** A radio that hears what a test announces. */
function radio(state = 'on') {
  // `scans` goes up when a scan starts and down when it is stopped, so 0 means that none is left
  // running.
  const heard = {
    scans: 0,
    announce: (_device: Partial<FoundDevice>): void => undefined,
    fail: (): void => undefined,
  };
  plugRadio({
    state: async () => state,
    scan(_services, _repeats, found, failed) {
      heard.scans += 1;
      // The defaults describe a device without names or services; a test's own fields override
      // them.
      heard.announce = (device) =>
        found({ id: 'x', name: null, localName: null, rssi: -50, serviceUUIDs: [], ...device });
      heard.fail = () => failed(new Error('radio'));
      return () => {
        heard.scans -= 1;
      };
    },
  } as Partial<Radio> as Radio);
  return heard;
}

function search() {
  const found: string[] = [];
  // An undefined entry is a search that ended normally, a bare code is a failure on the way, and
  // "refused: " marks one that never began.
  const ends: (string | undefined)[] = [];
  const discovery = createNearbyDiscovery();
  const begun = discovery
    .scan(
      ({ kind, id, name }) => found.push(`${kind} ${id} ${name}`),
      (failure) => ends.push(failure?.message),
    )
    .catch((failure) => void ends.push(`refused: ${failure.message}`));
  return { discovery, begun, found, ends };
}

beforeEach(() => {
  vi.useFakeTimers();
  // The hoisted object is shared by the tests, so what one of them changed has to be put back.
  Object.assign(phone, { allows: true, asked: Promise.resolve() });
});
afterEach(() => void vi.useRealTimers());

it('knows the families by name, services and maker, and leaves out all else', async () => {
  const air = radio();
  const { begun, found, ends } = search();
  await begun;
  // The local name is only blanks, so the plain name has to be used.
  air.announce({ id: 'a', localName: '  ', name: 'Edge 540' });
  // There is no name at all: the maker data must be enough, and the family's fallback name is
  // reported.
  air.announce({ id: 'b', manufacturerData: btoa('\x87\0\x01') });
  air.announce({ id: 'c', localName: 'iGS800 ' });
  air.announce({ id: 'd', localName: 'R02_1A2B' });
  air.announce({ id: 'e', localName: 'Kettle' });
  // Recognised by a service that is listed only among the other UUIDs.
  air.announce({ id: 'f', otherServiceUUIDs: ['fe1f'] });
  expect(found).toEqual([
    'garmin a Edge 540',
    'garmin b Garmin',
    'igp c iGS800',
    'ring d R02_1A2B',
    'garmin f Garmin',
  ]);

  // This is the full length of a search. Device `g` would be recognised, but it comes too late and
  // must not be added.
  await vi.advanceTimersByTimeAsync(25_000);
  air.announce({ id: 'g', localName: 'Edge 540' });
  expect(found).toHaveLength(5);
  expect(ends).toEqual([undefined]);
  expect(air.scans).toBe(0);
});

it('adds what only Bluetooth Classic sees, from its own search alone', async () => {
  radio();
  const { begun, found } = search();
  await begun;
  // Read only after `begun`, since the name is set when the search starts.
  const { session } = phone;
  const watch = { session, address: 'a0:00:00:00:00:0f', name: 'Forerunner 255', rssi: -70 };
  phone.classic(watch);
  // Of these four finds only the first counts. The others fail one check each: a foreign session,
  // an address with five pairs instead of six, and a name that isn't recognised.
  phone.classic({ ...watch, session: 'earlier' });
  phone.classic({ ...watch, address: 'a0:00:00:00:00' });
  phone.classic({ ...watch, name: 'Headphones' });
  expect(found).toEqual(['garmin classic:A0:00:00:00:00:0F Forerunner 255']);
});

it.each([
  ['the permission is refused', () => void (phone.allows = false), 'on', 'DEVICE_PERMISSION'],
  ['Bluetooth stays off', () => undefined, 'off', 'DEVICE_BLUETOOTH'],
])('does not begin when %s', async (_, prepare, state, code) => {
  // Has to run before the search, which asks for the permission straight away.
  prepare();
  const air = radio(state);
  const { begun, ends } = search();
  await begun;
  expect(ends).toEqual([`refused: ${code}`]);
  // No timer may be left either, or a search that never began could still end later.
  expect([air.scans, vi.getTimerCount()]).toEqual([0, 0]);
});

it('stays silent when it is stopped while the user is being asked', async () => {
  let answer = () => {};
  phone.asked = new Promise((resolve) => {
    answer = resolve;
  });
  const air = radio();
  const { discovery, begun, ends } = search();
  // Stops while the permission question is open. The answer then arrives for an outdated search,
  // which must neither scan nor report an ending.
  discovery.stop();
  answer();
  await begun;
  expect([air.scans, ends]).toEqual([0, []]);
});

it('tells of a radio that fails', async () => {
  const air = radio();
  const { begun, ends } = search();
  await begun;
  air.fail();
  expect(ends).toEqual(['DEVICE_SCAN']);
});
