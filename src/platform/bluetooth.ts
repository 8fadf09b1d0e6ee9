import { startActivityAsync } from 'expo-intent-launcher';
// biome-ignore lint/correctness/useReactNativePlatformComponents: called on Android only
import { type Permission, PermissionsAndroid, Platform } from 'react-native';
import {
  type BleError,
  BleManager,
  ConnectionPriority,
  type Device,
  ScanMode,
  State,
} from 'react-native-ble-plx';
import { whileAsking } from './appState';
import { fromBase64, toBase64 } from './base64';
import { type BluetoothCentral, createCentral } from './bluetoothCentral';
import {
  BluetoothFailure,
  type BluetoothState,
  type FoundDevice,
  type Radio,
} from './bluetoothRadio';
import { platformName } from './device';
import { asyncStore } from './kv';
import { openAppSettings } from './links';
import { sleep } from './sleep';

let central: BluetoothCentral | null = null;

/** The one central of the app. It is made at the first call, when an iPhone asks the user. */
export function bluetooth(): BluetoothCentral {
  central ??= createCentral(phoneRadio());
  return central;
}

/** Whether there is any Bluetooth to use, now or after a permission. */
export const hasBluetooth = async (): Promise<boolean> => true;

const ASKED = 'xelto:bluetooth:asked';

const PRECISE_PLACE = 'android.permission.ACCESS_FINE_LOCATION';
const ROUGH_PLACE = 'android.permission.ACCESS_COARSE_LOCATION';

const SWITCH_ON = 'android.bluetooth.adapter.action.REQUEST_ENABLE';

const neededOnAndroid = (withPlace: boolean): Permission[] => {
  if (Number(Platform.Version) < 31) return [PRECISE_PLACE];
  const near: Permission[] = [
    'android.permission.BLUETOOTH_SCAN',
    'android.permission.BLUETOOTH_CONNECT',
  ];
  return withPlace ? [...near, PRECISE_PLACE] : near;
};

/** Whether Bluetooth may be used, without asking. `withPlace` counts the precise location too. */
export async function isBluetoothAllowed(withPlace = false): Promise<boolean> {
  if (platformName === 'android') {
    for (const permission of neededOnAndroid(withPlace)) {
      if (!(await PermissionsAndroid.check(permission))) return false;
    }
    return true;
  }
  // An iPhone tells only the central, and making that one is what asks.
  if (!central && !(await asyncStore.get(ASKED))) return false;
  return (await bluetooth().state()) !== 'unauthorised';
}

/** For whoever has a device already: earlier versions asked, too, and left no note of it. */
export async function noteBluetoothAsked(): Promise<void> {
  if (platformName !== 'android') await asyncStore.set(ASKED, '1');
}

/** The system's page for Bluetooth, or the app's own where the phone has no way there. */
export async function openBluetoothSettings(): Promise<void> {
  if (platformName !== 'android') return openAppSettings();
  await startActivityAsync('android.settings.BLUETOOTH_SETTINGS').catch(openAppSettings);
}

export async function askBluetoothPermission(withPlace = false): Promise<boolean> {
  if (platformName !== 'android') return (await bluetooth().state()) !== 'unauthorised';
  const needed = neededOnAndroid(withPlace);
  const precise = needed.includes(PRECISE_PLACE);
  // Android 12 ignores whoever asks for the precise place alone.
  const asked: Permission[] = precise ? [...needed, ROUGH_PLACE] : needed;
  const answers = await whileAsking(() => PermissionsAndroid.requestMultiple(asked));
  return needed.every((permission) => answers[permission] === 'granted');
}

const STATES: Partial<Record<State, BluetoothState>> = {
  [State.PoweredOn]: 'on',
  [State.PoweredOff]: 'off',
  [State.Unauthorized]: 'unauthorised',
  [State.Unsupported]: 'unsupported',
};

const inLowerCase = (uuids: string[] | null) => (uuids ?? []).map((uuid) => uuid.toLowerCase());

const found = (device: Device): FoundDevice => ({
  id: device.id,
  name: device.name,
  localName: device.localName,
  rssi: device.rssi,
  serviceUUIDs: inLowerCase(device.serviceUUIDs),
  otherServiceUUIDs: inLowerCase([
    ...Object.keys(device.serviceData ?? {}),
    ...(device.solicitedServiceUUIDs ?? []),
  ]),
  manufacturerData: device.manufacturerData,
});

/** Refusals that pass by themselves, with how long that takes. */
type Passing = Readonly<Record<number, number>>;
const PASSING: Passing = {
  [BluetoothFailure.notConnected]: 50,
  [BluetoothFailure.unknownState]: 50,
};
/** Android fails to connect a device now and then, and manages it the next time. */
const PASSING_ON_ANDROID: Passing = { ...PASSING, [BluetoothFailure.disconnected]: 500 };

async function whilePassing<Result>(
  run: () => Promise<Result>,
  isWanted: () => boolean | undefined,
  passing = PASSING,
): Promise<Result> {
  for (;;) {
    try {
      return await run();
    } catch (error) {
      const againMs = passing[(error as BleError).errorCode];
      if (againMs === undefined) throw error;
      if (isWanted()) await sleep(againMs);
      if (!isWanted()) throw error;
    }
  }
}

function phoneRadio(): Radio {
  const manager = new BleManager();
  noteBluetoothAsked().catch(() => undefined);

  // Starts and stops take effect in the order of the calls.
  let scanning: Promise<unknown> = Promise.resolve();
  let reads = 0;
  /** The devices that are being connected, and whether that is still wanted. */
  const attempts = new Map<string, boolean>();

  const watchState: Radio['watchState'] = (listener) => {
    const subscription = manager.onStateChange((state) => {
      const known = STATES[state];
      if (known) listener(known);
    }, true);
    return () => subscription.remove();
  };
  let isOff = false;
  watchState((state) => {
    isOff = state === 'off';
  });

  return {
    oneAtATime: platformName === 'android',
    watchState,
    // Just made, and while the user is being asked, the central doesn't know yet.
    state: () =>
      new Promise((resolve) => {
        const stop = watchState((state) => {
          stop();
          resolve(state);
        });
      }),
    // The system asks the user, in all versions, and answers once that is settled.
    async switchOn() {
      await whileAsking(() => startActivityAsync(SWITCH_ON));
    },
    scan(services, repeats, report, failed, sparing) {
      let wanted = true;
      const scanMode = sparing ? ScanMode.Balanced : ScanMode.LowLatency;
      const options = { allowDuplicates: repeats, scanMode };
      const listener = (error: BleError | null, device: Device | null) => {
        if (!wanted) return;
        if (error) failed(error);
        else if (device) report(found(device));
      };
      scanning = scanning
        .then(async () => {
          if (wanted) await manager.startDeviceScan(services && [...services], options, listener);
        })
        .catch((error) => {
          if (wanted) failed(error);
        });
      return () => {
        wanted = false;
        scanning = scanning.then(() => manager.stopDeviceScan()).catch(() => undefined);
      };
    },
    async connect(id, mtu, lost) {
      const options = { autoConnect: false, ...(mtu && { requestMTU: mtu }) };
      attempts.set(id, true);
      // An iPhone's radio that was just made refuses, and so does Android while it still closes the
      // connection before this one.
      const device = await whilePassing(
        // A scan that was to begin before must: during the attempt it couldn't.
        () => scanning.then(() => manager.connectToDevice(id, options)),
        () => !isOff && attempts.get(id),
        platformName === 'android' ? PASSING_ON_ANDROID : PASSING,
      ).finally(() => attempts.delete(id));
      const subscription = manager.onDeviceDisconnected(id, () => {
        subscription.remove();
        lost();
      });
      return { name: device.name, mtu: device.mtu };
    },
    async disconnect(id) {
      if (attempts.has(id)) attempts.set(id, false);
      // Android first looks whether the device is connected: until then there is nothing to call off.
      await whilePassing(
        () => manager.cancelDeviceConnection(id),
        () => attempts.has(id),
      );
    },
    requestMtu: async (id, mtu) => (await manager.requestMTUForDevice(id, mtu)).mtu,
    async hurry(id) {
      if (platformName !== 'android') return;
      await manager.requestConnectionPriorityForDevice(id, ConnectionPriority.High);
    },
    async services(id) {
      const { mtu } = await manager.discoverAllServicesAndCharacteristicsForDevice(id);
      const listed = await manager.servicesForDevice(id);
      const services = await Promise.all(
        listed.map(async ({ uuid }) => ({
          uuid: uuid.toLowerCase(),
          characteristics: (await manager.characteristicsForDevice(id, uuid)).map((each) => ({
            uuid: each.uuid.toLowerCase(),
            read: each.isReadable,
            write: each.isWritableWithResponse,
            writeWithoutResponse: each.isWritableWithoutResponse,
            notify: each.isNotifiable,
            indicate: each.isIndicatable,
          })),
        })),
      );
      return { services, mtu };
    },
    async read(id, service, characteristic, signal) {
      reads += 1;
      const transaction = `xelto-read-${reads}`;
      const cancel = () => void manager.cancelTransaction(transaction);
      signal?.addEventListener('abort', cancel);
      try {
        const { value } = await manager.readCharacteristicForDevice(
          id,
          service,
          characteristic,
          transaction,
        );
        return fromBase64(value ?? '');
      } finally {
        signal?.removeEventListener('abort', cancel);
      }
    },
    async write(id, service, characteristic, bytes, withResponse) {
      const value = toBase64(bytes);
      if (withResponse) {
        await manager.writeCharacteristicWithResponseForDevice(id, service, characteristic, value);
      } else {
        await manager.writeCharacteristicWithoutResponseForDevice(
          id,
          service,
          characteristic,
          value,
        );
      }
    },
    subscribe(id, service, characteristic, received, failed) {
      const subscription = manager.monitorCharacteristicForDevice(
        id,
        service,
        characteristic,
        (error, answer) => {
          if (error) failed(error);
          else if (answer?.value) received(fromBase64(answer.value));
        },
      );
      return () => subscription.remove();
    },
  };
}
