import { askBluetoothPermission, bluetooth } from '#/platform/bluetooth';
import type { BluetoothLink } from '#/platform/bluetoothCentral';
import { commandChannel } from './channels';
import { openRingLink, type RingLink } from './link';
import { ensureRingScanLocation, isRingCandidate } from './recognition';
import { logFailedStep, RingError } from './ringError';

const CONNECT_MS = 10_000;
const UNNAMED = 'COLMI / QRing';

/** A ring that was found. */
export interface RingDevice {
  id: string;
  name: string;
  rssi: number | null;
}

/** The way to a user's ring, until `dispose`. */
export interface RingTransport {
  /** Looks for rings until `stopScan`, another scan or a connection. Settles once it has begun. */
  scan(onDevice: (ring: RingDevice) => void, onError: (error: RingError) => void): Promise<void>;
  stopScan(): void;
  /** `onDisconnected` hears of a link that nobody here has ended. */
  connect(id: string, onDisconnected: () => void): Promise<RingLink>;
  dispose(): Promise<void>;
}

export function createRingTransport(): RingTransport {
  const disposal = new AbortController();
  let scans = 0;
  let endScan = () => {};
  let disconnect = async () => {};

  async function requireReady(withPlace: boolean): Promise<void> {
    if (!(await askBluetoothPermission(withPlace))) throw new RingError('permission');
    if (withPlace) await ensureRingScanLocation();
    if (disposal.signal.aborted) throw new RingError('connection');
    if ((await bluetooth().state()) !== 'on') throw new RingError('bluetooth');
  }

  function stopScan(): void {
    scans += 1;
    endScan();
    endScan = () => {};
  }

  async function scan(
    onDevice: (ring: RingDevice) => void,
    onError: (error: RingError) => void,
  ): Promise<void> {
    stopScan();
    const own = scans;
    await requireReady(true);
    if (own !== scans) return;
    endScan = bluetooth().scan(
      {},
      ({ id, name, localName, rssi, serviceUUIDs }) => {
        const announced = name || localName;
        if (own !== scans || !isRingCandidate(announced, serviceUUIDs)) return;
        onDevice({ id, name: announced || UNNAMED, rssi });
      },
      () => {
        if (own !== scans) return;
        stopScan();
        onError(new RingError('scan'));
      },
    );
  }

  async function connect(id: string, onDisconnected: () => void): Promise<RingLink> {
    stopScan();
    await requireReady(false);
    const { signal } = disposal;
    let step = 'connect';
    let link: BluetoothLink | undefined;
    try {
      link = await bluetooth().connect(id, { timeoutMs: CONNECT_MS, announces: null, signal });
      disconnect = link.close;
      step = 'discover services';
      const commands = commandChannel(await link.services());
      if (!commands) throw new RingError('unsupported');
      if (signal.aborted) throw new RingError('connection');
      const ring = openRingLink(link, commands, onDisconnected);
      disconnect = ring.disconnect;
      return ring;
    } catch (error) {
      logFailedStep(step, error);
      await link?.close().catch(() => undefined);
      throw error instanceof RingError ? error : new RingError('connection');
    }
  }

  return {
    scan,
    stopScan,
    connect,
    async dispose() {
      stopScan();
      disposal.abort();
      await disconnect().catch(() => undefined);
    },
  };
}
