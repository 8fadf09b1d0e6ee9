/*
 * Exercises ./bluetooth.ts against a mocked BLE library and mocked permissions, checking what is
 * asked of the system and which refusals are tried again. Tests set fields of the hoisted `phone`
 * object, the mocks read them and log to `phone.calls`, and events flow back when a test calls
 * `phone.tellState`, `notify` or `disconnect`. The module under test keeps a single central for as
 * long as it is loaded, so `beforeEach` clears the module cache and each test gets a fresh one
 * through `load`.
 */
import { beforeEach, expect, it, vi } from 'vitest';

/** The system's own radio and permissions, as far as they are seen from here. */
const phone = vi.hoisted(() => ({
  os: 'ios',
  version: 33,
  calls: [] as string[],
  refused: '',
  away: false,
  /** How often the system still refuses. */
  busy: 0,
  /** How many attempts still fail. */
  failing: 0,
  callOff: null as (() => void) | null,
  // `onStateChange` chains listeners onto this and `beforeEach` doesn't put it back, so a state
  // told in one test also reaches the radios made in earlier ones.
  tellState: (_state: string): void => undefined,
  disconnect: (): void => undefined,
  notify: (_error: object | null, _answer: object | null): void => undefined,
}));

vi.mock('react-native', () => ({
  AppState: { addEventListener: () => ({ remove: () => undefined }) },
  NativeModules: {},
  PermissionsAndroid: {
    check: async () => false,
    // Denies the names that end in `phone.refused`. The reset value `none` ends no permission
    // asked for here, so all are granted by default.
    requestMultiple: async (names: string[]) => {
      phone.calls.push(...names.map((name) => name.replace('android.permission.', '')));
      return Object.fromEntries(
        names.map((name) => [name, name.endsWith(phone.refused) ? 'denied' : 'granted']),
      );
    },
  },
  Platform: {
    // A getter, because the mock outlives `resetModules`: a plain value would stay what it was
    // when the factory ran.
    get OS() {
      return phone.os;
    },
    get Version() {
      return phone.version;
    },
  },
}));
vi.mock('./device', () => ({
  get platformName() {
    return phone.os;
  },
  monotonicNow: () => performance.now(),
}));
vi.mock('expo-intent-launcher', () => ({}));
vi.mock('./kv', () => ({ asyncStore: { get: async () => null, set: async () => undefined } }));
/**
 * Waits for a timer, so promise callbacks that are already queued run first.
 */
const answered = () => new Promise((resolve) => setTimeout(resolve));
const refusal = (errorCode: number) => Object.assign(new Error('Refused'), { errorCode });
vi.mock('react-native-ble-plx', () => ({
  ConnectionPriority: { High: 1 },
  ScanMode: { LowLatency: 2 },
  State: {
    PoweredOn: 'PoweredOn',
    PoweredOff: 'PoweredOff',
    Unauthorized: 'Unauthorized',
    Unsupported: 'Unsupported',
  },
  BleManager: class {
    constructor() {
      phone.calls.push('made');
    }
    /**
     * Tells nothing on subscribing, so `state()` stays pending until a test calls `tellState`.
     */
    onStateChange(listener: (state: string) => void) {
      const others = phone.tellState;
      phone.tellState = (state) => {
        others(state);
        listener(state);
      };
      return { remove: () => undefined };
    }
    async startDeviceScan(services: string[] | null) {
      phone.calls.push(`scan ${services}`);
    }
    async stopDeviceScan() {
      phone.calls.push('stop');
    }
    /**
     * With `busy` at 2 the first two looks leave 1 and 0 and answer true; the third leaves -1 and
     * answers false.
     */
    async isDeviceConnected() {
      phone.calls.push('look');
      await answered();
      phone.busy -= 1;
      return phone.busy >= 0;
    }
    async connectToDevice(id: string, options: object) {
      const busy = await this.isDeviceConnected();
      if (busy && phone.os === 'ios') throw refusal(103);
      // Without an attempt to call off this throws 205, so a busy Android refuses the connection
      // with that code where an iPhone gives 103.
      if (busy) await this.cancelDeviceConnection();
      phone.calls.push(`connect ${id} ${JSON.stringify(options)}`);
      phone.failing -= 1;
      if (phone.failing >= 0) throw refusal(201);
      // While `away` is set this stays pending, and only `callOff` can end it, with code 2.
      return new Promise((resolve, reject) => {
        phone.callOff = () => reject(refusal(2));
        if (!phone.away) resolve({ name: 'Strap', mtu: 23 });
      });
    }
    async cancelDeviceConnection() {
      const { callOff } = phone;
      phone.callOff = null;
      callOff?.();
      phone.calls.push(callOff ? 'called off' : 'nothing to call off');
      await answered();
      if (!callOff) throw refusal(205);
    }
    async discoverAllServicesAndCharacteristicsForDevice() {
      return { mtu: 185 };
    }
    /**
     * An empty list spares the mock a `characteristicsForDevice`.
     */
    servicesForDevice = async () => [];
    onDeviceDisconnected(_: string, listener: () => void) {
      phone.disconnect = listener;
      return { remove: () => undefined };
    }
    monitorCharacteristicForDevice(
      _device: string,
      _service: string,
      _characteristic: string,
      listener: typeof phone.notify,
    ) {
      phone.notify = listener;
      return { remove: () => undefined };
    }
  },
}));

beforeEach(() => {
  vi.resetModules();
  Object.assign(phone, { os: 'ios', version: 33, calls: [], refused: 'none' });
  Object.assign(phone, { away: false, busy: 0, failing: 0, callOff: null });
});

const load = () => import('./bluetooth.ts');

it('asks on an iPhone only when Bluetooth is wanted, and waits for the answer', async () => {
  const { askBluetoothPermission, isBluetoothAllowed } = await load();
  expect(await isBluetoothAllowed()).toBe(false);
  expect(phone.calls).toEqual([]);
  const asked = askBluetoothPermission();
  await answered();
  // `Unknown` has no entry in `STATES` and is passed over, so the question stays open until the
  // next state.
  phone.tellState('Unknown');
  phone.tellState('Unauthorized');
  expect(await asked).toBe(false);
  expect(phone.calls).toEqual(['made']);
});

it.each([
  [30, false, 'ACCESS_FINE_LOCATION ACCESS_COARSE_LOCATION'],
  [31, false, 'BLUETOOTH_SCAN BLUETOOTH_CONNECT'],
  [31, true, 'BLUETOOTH_SCAN BLUETOOTH_CONNECT ACCESS_FINE_LOCATION ACCESS_COARSE_LOCATION'],
])('asks Android %i for what it takes', async (version, withPlace, names) => {
  Object.assign(phone, { os: 'android', version });
  const { askBluetoothPermission } = await load();
  expect(await askBluetoothPermission(withPlace)).toBe(true);
  expect(phone.calls.join(' ')).toBe(names);
  // The first name is one that is needed in each row. Refusing the rough location would not do,
  // since the answer doesn't depend on it.
  phone.refused = names.split(' ')[0] ?? '';
  expect(await askBluetoothPermission(withPlace)).toBe(false);
});

it('passes on what the radio finds, says and loses', async () => {
  const { bluetooth } = await load();
  const stopFirst = bluetooth().scan({ services: ['a'] }, () => undefined);
  const stopAll = bluetooth().scan({}, () => undefined);
  await answered();
  stopFirst();
  stopAll();
  // The stop function of a scan reaches the system even if its start was skipped, hence a `stop`
  // ahead of `scan null`.
  await answered();
  // The first scan was over before it could begin.
  expect(phone.calls).toEqual(['made', 'stop', 'scan null', 'stop']);

  const link = await bluetooth().connect('x', { mtu: 515, timeoutMs: 1000 });
  expect(phone.calls.at(-1)).toBe('connect x {"autoConnect":false,"requestMTU":515}');
  await link.services();
  // Connecting gave an mtu of 23; `services()` replaced it with the 185 found during discovery.
  expect([link.name, link.mtu]).toEqual(['Strap', 185]);
  const heard = vi.fn();
  const lost = vi.fn();
  link.subscribe('s', 'c', heard);
  link.onLost(lost);
  // The base64 text decodes to the bytes 0 and 72.
  phone.notify(null, { value: 'AEg=' });
  expect(heard).toHaveBeenCalledWith(Uint8Array.of(0, 72));
  phone.disconnect();
  expect(lost).toHaveBeenCalledOnce();
});

it('leaves nothing open on Android after an attempt that was called off at once', async () => {
  Object.assign(phone, { os: 'android', away: true });
  const { bluetooth } = await load();
  const giveUp = new AbortController();
  const attempt = bluetooth().connect('x', { signal: giveUp.signal });
  // Turns over microtasks only, so the timer inside `isDeviceConnected` can't fire yet and the
  // abort falls between the look and the actual attempt.
  while (!phone.calls.includes('look')) await Promise.resolve();
  giveUp.abort();
  await expect(attempt).rejects.toMatchObject({ errorCode: 2 });
  // The first cancellation finds nothing and gets 205. It is repeated while the attempt is still
  // listed, and `connect` rejects only after that, so the log is complete here.
  expect(phone.calls.slice(-1)).toEqual(['called off']);
});

it.each([
  ['an iPhone whose radio was just made', 'ios'],
  ['an Android that still closes the connection before', 'android'],
])('connects a device on %s', async (_, os) => {
  Object.assign(phone, { os, busy: 2 });
  const { bluetooth } = await load();
  expect((await bluetooth().connect('x')).name).toBe('Strap');
});

it('tries again on Android, which fails now and then, until Bluetooth is off', async () => {
  Object.assign(phone, { os: 'android', failing: 1 });
  const { bluetooth } = await load();
  expect((await bluetooth().connect('x')).name).toBe('Strap');
  // Infinity less one is still Infinity, so no attempt gets through. Only `isOff` ends the
  // retries, and the last refusal, 201, is what the caller sees.
  phone.failing = Number.POSITIVE_INFINITY;
  const attempt = bluetooth().connect('y');
  phone.tellState('PoweredOff');
  await expect(attempt).rejects.toMatchObject({ errorCode: 201 });
});
