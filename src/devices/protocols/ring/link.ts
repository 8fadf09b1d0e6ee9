/*
 * Wraps a Bluetooth connection in the few things a caller may do with a ring: read the battery,
 * read the history and disconnect. Each kind of read has its own abort controller, and both are
 * aborted when the link is lost or closed. A second history read is refused while one runs,
 * whereas a second battery read replaces the first.
 */
import type { BluetoothLink } from '#/platform/bluetoothCentral';
import type { RingChannel } from './channels';
import { exchange } from './exchange';
import type { RingHistory } from './history';
import { batteryRequest, parseRingBattery, type RingBattery } from './packets';
import { type RingProgress, readRingHistory } from './readHistory';
import { logFailedStep, RingError } from './ringError';

const BATTERY_MS = 8000;

/** A connected ring. */
export interface RingLink {
  /** A newer read ends an older one. */
  readBattery(): Promise<RingBattery>;
  /** The last week. One read at a time, and no battery read beside it. */
  readHistory(onProgress?: RingProgress): Promise<RingHistory>;
  disconnect(): Promise<void>;
}

function batteryReader() {
  let battery: RingBattery | null = null;
  return {
    push(bytes: Uint8Array) {
      battery = parseRingBattery(bytes);
      return battery ? 0 : undefined;
    },
    // The cast holds only after push has accepted a battery packet.
    finish: () => battery as RingBattery,
  };
}

export function openRingLink(
  link: BluetoothLink,
  commands: RingChannel,
  onDisconnected: () => void,
): RingLink {
  let readingBattery = new AbortController();
  let readingHistory: AbortController | null = null;
  const cancel = () => {
    readingBattery.abort();
    readingHistory?.abort();
  };
  link.onLost(() => {
    cancel();
    onDisconnected();
  });
  return {
    readBattery() {
      readingBattery.abort();
      // An aborted controller stays aborted, so every read needs a new one.
      readingBattery = new AbortController();
      return exchange(link, commands, {
        request: batteryRequest(),
        reader: batteryReader(),
        limitMs: BATTERY_MS,
        signal: readingBattery.signal,
        failed(step, error) {
          logFailedStep(`battery ${step}`, error);
          return new RingError('battery');
        },
      });
    },
    async readHistory(onProgress) {
      if (readingHistory) throw new RingError('connection');
      readingHistory = new AbortController();
      try {
        return await readRingHistory(link, readingHistory.signal, onProgress);
      } finally {
        // Cleared after a failure too, or every later read would be refused.
        readingHistory = null;
      }
    },
    async disconnect() {
      cancel();
      // A failing close is ignored, so disconnect doesn't reject because of it.
      await link.close().catch(() => undefined);
    },
  };
}
