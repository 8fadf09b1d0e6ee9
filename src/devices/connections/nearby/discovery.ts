/*
 * Searches for devices over Bluetooth Low Energy and, where the native module offers it, over
 * Bluetooth Classic at the same time. Finds from both are brought to the same `NearbyDevice` form,
 * and what belongs to no known family is dropped. A generation number ties each callback to its
 * search, so results of a stopped or replaced one are ignored. Repeated finds are passed on as
 * they come.
 */
import { isGarminCandidate } from '#/devices/protocols/garmin/services';
import { isIgpCandidate } from '#/devices/protocols/igpsport/recognition';
import { ensureRingScanLocation, isRingCandidate } from '#/devices/protocols/ring/recognition';
import { after } from '#/platform/after';
import { askBluetoothPermission, bluetooth } from '#/platform/bluetooth';
import type { FoundDevice } from '#/platform/bluetoothRadio';
import { platformName } from '#/platform/device';
import { type OwnNativeEvents, onOwnNativeEvent, ownNativeModule } from '#/platform/nativeModules';
import type { DeviceKind, NearbyDevice } from '#/shell/chrome/deviceConnections';

const SCAN_MS = 25_000;
const CLASSIC = 'XeltoGarminClassic';
const GARMIN_CLASSIC_SERVICE = 'deab91e4-670f-11e1-9ace-30bc4824019b';
/**
 * Six pairs of hex digits parted by colons, in either case.
 */
const MAC_ADDRESS = /^([\da-f]{2}:){5}[\da-f]{2}$/i;

/**
 * Shown for a device that is recognised but announces no name.
 */
const UNNAMED: Record<DeviceKind, string> = {
  garmin: 'Garmin',
  igp: 'iGPSPORT',
  ring: 'COLMI / QRing',
};

/** The family of a device in a scan; `rawName` is its name before anything was trimmed off. */
export function classifyNearby(
  name: string | undefined,
  services: readonly string[],
  manufacturerData?: string | null,
  rawName?: string | null,
): DeviceKind | undefined {
  // The families are tried in a fixed order, and the first match wins. The raw name gets a test of
  // its own because trimming could remove what a name rule looks for.
  if (isGarminCandidate(name, services, manufacturerData) || isGarminCandidate(rawName)) {
    return 'garmin';
  }
  if (isIgpCandidate(name, services) || isIgpCandidate(rawName, null)) return 'igp';
  return isRingCandidate(name, services) ? 'ring' : undefined;
}

function readAnnouncement(device: FoundDevice): NearbyDevice | undefined {
  const { id, rssi, serviceUUIDs, otherServiceUUIDs = [], manufacturerData } = device;
  // `||` and not `??`, so a name of only blanks becomes empty and gives way to the next one.
  const name = device.localName?.trim() || device.name?.trim() || undefined;
  const services = [...serviceUUIDs, ...otherServiceUUIDs];
  const kind = classifyNearby(name, services, manufacturerData, device.name);
  return kind && { id, name: name ?? UNNAMED[kind], rssi, kind };
}

function readClassicFind(find: OwnNativeEvents['GarminClassicFound']): NearbyDevice | undefined {
  const { address, name, rssi, services } = find;
  // Either sign is enough: the listed service or a name that the Garmin check accepts.
  const known =
    services?.some((uuid) => uuid.toLowerCase() === GARMIN_CLASSIC_SERVICE) ||
    isGarminCandidate(name);
  if (!MAC_ADDRESS.test(address) || !known) return undefined;
  // The prefix marks the address as one from Bluetooth Classic, and upper case gives the same
  // watch the same id however its address was written.
  const id = `classic:${address.toUpperCase()}`;
  return { id, name: name || UNNAMED.garmin, rssi, kind: 'garmin', transport: 'classic' };
}

export interface NearbyDiscovery {
  /**
   * Looks for devices of all families. Settles once the search runs; `finished` is called when it
   * ends by itself, with the failure if there was one.
   */
  scan(found: (device: NearbyDevice) => void, finished: (failure?: Error) => void): Promise<void>;
  stop(): void;
}

/** One search at a time: the next one ends the one before. */
export function createNearbyDiscovery(): NearbyDiscovery {
  // Goes up with each stop and so with each new scan. A search whose own number differs from it is
  // over.
  let generation = 0;
  let stops: (() => void)[] = [];

  // The number changes first, so anything the ending parts still report is already ignored. The
  // list is emptied before its functions run, so none of them is called twice.
  function stop(): void {
    generation += 1;
    const running = stops;
    stops = [];
    for (const end of running) end();
  }

  async function scan(
    found: (device: NearbyDevice) => void,
    finished: (failure?: Error) => void,
  ): Promise<void> {
    stop();
    // Taken after `stop()`, which has just raised the number; taken before, the search would count
    // as outdated at once.
    const own = generation;
    if (!(await askBluetoothPermission(true))) throw new Error('DEVICE_PERMISSION');
    await ensureRingScanLocation();
    // The search may have been stopped during the questions above. It then settles quietly, and
    // Bluetooth isn't switched on for it.
    if (own !== generation) return;
    // Only Android is asked to switch Bluetooth on. The state is read again afterwards, since the
    // request alone doesn't show that it is on.
    if ((await bluetooth().state()) === 'off' && platformName === 'android') {
      await bluetooth().switchOn();
    }
    if ((await bluetooth().state()) !== 'on') throw new Error('DEVICE_BLUETOOTH');
    // Checked once more because of the waits since the last check. From here to the filling of
    // `stops` nothing is awaited, so no stop can slip in between.
    if (own !== generation) return;

    const report = (device: NearbyDevice | undefined) => {
      if (device && own === generation) found(device);
    };
    // Ends the search from within, by time or by failure. `stop()` raises the number, so a second
    // call does nothing and `finished` runs at most once. A stop by the caller raises it too,
    // which is why that never calls `finished`.
    const end = (failure?: Error) => {
      if (own !== generation) return;
      stop();
      finished(failure);
    };
    stops = [
      after(SCAN_MS, end),
      startClassic(`discovery-${Date.now()}-${own}`, report),
      bluetooth().scan(
        {},
        (device) => report(readAnnouncement(device)),
        () => end(new Error('DEVICE_SCAN')),
      ),
    ];
  }

  return { scan, stop };
}

/** Some watches are seen only over Bluetooth Classic, which Android alone lets an app use. */
function startClassic(
  session: string,
  report: (device: NearbyDevice | undefined) => void,
): () => void {
  const module = ownNativeModule(CLASSIC);
  // Without the native module there is nothing to stop, and the other search goes on alone.
  if (!module?.startDiscovery) return () => undefined;
  // Set up before the discovery starts, so that early finds aren't missed. Finds that carry
  // another session's name are skipped.
  const stopListening = onOwnNativeEvent(CLASSIC, 'GarminClassicFound', (find) => {
    if (find.session === session) report(readClassicFind(find));
  });
  // A failure here is swallowed, so it doesn't end the search that runs beside it.
  module.startDiscovery(session).catch(() => undefined);
  return () => {
    stopListening();
    module.stopDiscovery?.(session).catch(() => undefined);
  };
}
