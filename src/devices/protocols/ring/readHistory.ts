import type { BluetoothLink } from '#/platform/bluetoothCentral';
import type { GattService } from '#/platform/bluetoothRadio';
import { deviceTimezone } from '#/platform/device';
import { DEVICE_INFORMATION } from '../wire/standardUuid';
import { bigDataChannel, commandChannel } from './channels';
import { ringClockTime, ringDate, ringMidnight } from './clock';
import { exchange } from './exchange';
import type { RingHistory, RingHistoryRecord } from './history';
import { type HistoryItem, historyItems, type Moment } from './historyItems';
import { RingError } from './ringError';

export type RingProgress = (done: number, total: number) => void;

const USUAL_DAYS = 7;
const LIMIT_MS = { commands: 15_000, bigData: 45_000 };

function moment(): Moment {
  const now = Date.now();
  const ringNow = ringClockTime(now);
  return { now, ringNow, today: ringMidnight(ringNow) };
}

/** Reads what the ring has of the last days. What it doesn't give is among the failures. */
export async function readRingHistory(
  link: BluetoothLink,
  signal: AbortSignal,
  onProgress?: RingProgress,
  days = USUAL_DAYS,
): Promise<RingHistory> {
  if (!Number.isInteger(days) || days < 1 || days > 30) throw new Error('Invalid history range');
  const { now, today } = moment();
  const history: RingHistory = {
    deviceId: link.id,
    syncedAt: new Date(now).toISOString(),
    requestedDays: days,
    records: [],
    failures: [],
    deviceInfo: {},
    compatibility: 'requires-device-validation',
  };
  const services = await link.services();
  const channels = { commands: commandChannel(services), bigData: bigDataChannel(services) };
  history.deviceInfo = await readDeviceInfo(link, services, signal);

  const items = historyItems(today, days, link.name ?? '');
  for (const [at, item] of items.entries()) {
    try {
      history.records.push(await readItem(item));
    } catch (error) {
      if (signal.aborted && history.records.length === 0) throw error;
      const reason = error instanceof RingError ? error.code : 'invalid_response';
      history.failures.push({ key: item.key, reason });
    }
    onProgress?.(at + 1, items.length);
  }
  return { ...history, syncedAt: new Date().toISOString() };

  async function readItem(item: HistoryItem): Promise<RingHistoryRecord> {
    const asked = moment();
    const answer = await ask(item, asked).then(
      (record) => () => record,
      (error) => () => {
        throw error;
      },
    );
    // Past midnight the ring may have answered for the next day.
    const isSameDay = moment().today === asked.today;
    return isSameDay || signal.aborted ? answer() : ask(item, moment());
  }

  async function ask({ key, channel, ask }: HistoryItem, asked: Moment) {
    if (signal.aborted) throw new RingError('connection');
    const way = channels[channel];
    if (!way) throw new RingError('unsupported');
    const { request, reader } = ask(asked);
    const data = await exchange(link, way, {
      request,
      reader,
      limitMs: LIMIT_MS[channel],
      signal,
      failed: () => new RingError('connection'),
    });
    return {
      key,
      data: data as RingHistoryRecord['data'],
      packets: reader.packets,
      receivedAt: new Date().toISOString(),
      anchorDay: ringDate(asked.today),
      timezone: deviceTimezone(),
    };
  }
}

/** Whatever the ring tells until it stops doing so. */
async function readDeviceInfo(
  link: BluetoothLink,
  services: readonly GattService[],
  signal: AbortSignal,
): Promise<Record<string, string>> {
  const about = services.find(({ uuid }) => uuid === DEVICE_INFORMATION)?.characteristics ?? [];
  const info: Record<string, string> = {};
  try {
    for (const { uuid, read } of about) {
      if (signal.aborted) break;
      if (!read) continue;
      const value = await link.read(DEVICE_INFORMATION, uuid, signal);
      info[uuid] = new TextDecoder().decode(value).replaceAll('\0', '');
    }
  } catch {}
  return info;
}
