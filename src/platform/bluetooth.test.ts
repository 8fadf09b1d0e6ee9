import { beforeEach, expect, it, vi } from 'vitest';

/** The system's own radio and permissions, as far as they are seen from here. */
const phone = vi.hoisted(() => ({
  os: 'ios',
  version: 33,
  calls: [] as string[],
  refused: '',
  tellState: (_state: string): void => undefined,
  disconnect: (): void => undefined,
  notify: (_error: object | null, _answer: object | null): void => undefined,
}));

vi.mock('react-native', () => ({
  NativeModules: {},
  PermissionsAndroid: {
    check: async () => false,
    requestMultiple: async (names: string[]) => {
      phone.calls.push(...names.map((name) => name.replace('android.permission.', '')));
      return Object.fromEntries(
        names.map((name) => [name, name.endsWith(phone.refused) ? 'denied' : 'granted']),
      );
    },
  },
  Platform: {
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
}));
vi.mock('expo-intent-launcher', () => ({}));
vi.mock('./kv', () => ({ asyncStore: { get: async () => null, set: async () => undefined } }));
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
    onStateChange(listener: (state: string) => void) {
      phone.tellState = listener;
      return { remove: () => undefined };
    }
    async startDeviceScan(services: string[] | null) {
      phone.calls.push(`scan ${services}`);
    }
    async stopDeviceScan() {
      phone.calls.push('stop');
    }
    async connectToDevice(id: string, options: object) {
      phone.calls.push(`connect ${id} ${JSON.stringify(options)}`);
      return { name: 'Strap', mtu: 185 };
    }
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
});

const load = () => import('./bluetooth.ts');
const turn = () => new Promise((resolve) => setTimeout(resolve));

it('asks on an iPhone only when Bluetooth is wanted, and waits for the answer', async () => {
  const { askBluetoothPermission, isBluetoothAllowed } = await load();
  expect(await isBluetoothAllowed()).toBe(false);
  expect(phone.calls).toEqual([]);
  const asked = askBluetoothPermission();
  await turn();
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
  phone.refused = names.split(' ')[0] ?? '';
  expect(await askBluetoothPermission(withPlace)).toBe(false);
});

it('passes on what the radio finds, says and loses', async () => {
  const { bluetooth } = await load();
  const stopFirst = bluetooth().scan({ services: ['a'] }, () => undefined);
  const stopAll = bluetooth().scan({}, () => undefined);
  await turn();
  stopFirst();
  stopAll();
  await turn();
  // The first scan was over before it could begin.
  expect(phone.calls).toEqual(['made', 'stop', 'scan null', 'stop']);

  const link = await bluetooth().connect('x', { mtu: 515, timeoutMs: 1000 });
  expect(phone.calls.at(-1)).toBe('connect x {"autoConnect":false,"requestMTU":515}');
  expect([link.name, link.mtu]).toEqual(['Strap', 185]);
  const heard = vi.fn();
  const lost = vi.fn();
  link.subscribe('s', 'c', heard);
  link.onLost(lost);
  phone.notify(null, { value: 'AEg=' });
  expect(heard).toHaveBeenCalledWith(Uint8Array.of(0, 72));
  phone.disconnect();
  expect(lost).toHaveBeenCalledOnce();
});
