import type { DeviceWorkoutItem } from '#/devices/protocols/deviceWorkout';
import { fitFile } from '#/devices/protocols/fit/fit.fixture';
import { validateFitInTurns } from '#/devices/protocols/fit/validateFit';
import { createGarminTransport } from '#/devices/protocols/garmin/garminTransport';
import { isGarminCandidate } from '#/devices/protocols/garmin/services';
import { isIgpCandidate } from '#/devices/protocols/igpsport/recognition';
import { createIgpTransport } from '#/devices/protocols/igpsport/transport';
import { isRingCandidate } from '#/devices/protocols/ring/recognition';
import { createRingTransport } from '#/devices/protocols/ring/transport';
import { BleSingleton, SERVICE_TO_TYPE } from '#/devices/protocols/sensors/BleManagerService';
import type { FoundDevice } from '#/platform/bluetoothRadio';

export type Tell = (news: string) => unknown;

/** What can be done with a connected device; the answer says what came of it. */
export type Acts = Record<string, (progress: Tell) => Promise<string>>;

/** Connects a device until the signal. `news` hears by their names the things that go on changing. */
type Visit = (
  device: FoundDevice,
  signal: AbortSignal,
  news: (name: string, value: string) => void,
) => Promise<Acts>;

const OWNER = 'gallery';
const WORKOUT_ID = 41;
/** Says again and again that it is a planned workout, so that it takes more than one packet. */
const workout = fitFile([
  ...[0x40, 0, 0, 0, 0, 1, 0, 1, 0],
  ...Array.from({ length: 3000 }, (_, at) => (at % 2 ? 5 : 0)),
]);

export const codeOf = (error: unknown): string => {
  const { errorCode, message } = error as Error & { errorCode?: number };
  return errorCode === undefined ? message : `${errorCode} ${message}`;
};

interface Files {
  list(): Promise<DeviceWorkoutItem[]>;
  download(item: DeviceWorkoutItem, progress: (bytes: number) => void): Promise<Uint8Array>;
  send(progress: (bytes: number) => void): Promise<void>;
}

const fileActs = ({ list, download, send }: Files): Acts => ({
  async list() {
    const items = await list();
    const lines = items.map(({ startedAt, size }) => `${startedAt || '–'} · ${size} bytes`);
    return [`${items.length} files`, ...lines].join('\n');
  },
  async download(progress) {
    const [first] = await list();
    if (!first) return '0 files';
    const file = await download(first, (bytes) => progress(`${bytes} / ${first.size}`));
    await validateFitInTurns(file);
    return `${first.filename} · ${file.length} bytes`;
  },
  async workout(progress) {
    await send((bytes) => progress(`${bytes} / ${workout.length}`));
    return `${workout.length} bytes`;
  },
});

const visitSensor: Visit = async ({ id, serviceUUIDs }, signal, news) => {
  const type = serviceUUIDs.map((uuid) => SERVICE_TO_TYPE[uuid]).find(Boolean) ?? 'hr';
  const tell = (name: string) => (value: number | null) =>
    news(name, value === null ? 'lost' : String(Math.round(value * 10) / 10));
  signal.addEventListener('abort', () => void BleSingleton.disconnect(id));
  await BleSingleton.connectById(id, type, tell(type), undefined, tell('cadence'), tell('speed'));
  return {};
};

const visitGarmin: Visit = async ({ id }, signal, news) => {
  const transport = createGarminTransport(OWNER);
  signal.addEventListener('abort', () => void transport.disconnect());
  const lost = (error: Error) => news('link', codeOf(error));
  const { name, firmware } = await transport.connect(id, signal, lost);
  news('device', `${name} · ${firmware}`);
  const workoutId = Uint8Array.of(0, 0, 0, 0, 0, 0, 0, WORKOUT_ID);
  return fileActs({
    list: () => transport.listWorkouts(signal),
    download: (item, progress) => transport.download(item, signal, progress),
    send: (progress) => transport.uploadWorkout(workout, workoutId, signal, progress),
  });
};

const visitIgp: Visit = async ({ id, name }, signal, news) => {
  const transport = createIgpTransport(OWNER);
  signal.addEventListener('abort', () => transport.dispose());
  const link = await transport.connect(id, () => news('link', 'lost'), name, signal);
  news('device', Object.values(link.identity ?? {}).join(' · '));
  return fileActs({
    list: () => link.list(signal),
    download: (item, progress) => link.download(item, signal, progress),
    send: (progress) => link.uploadWorkout(workout, WORKOUT_ID, 'Gallery', signal, progress),
  });
};

const visitRing: Visit = async ({ id }, signal, news) => {
  const transport = createRingTransport();
  signal.addEventListener('abort', () => void transport.dispose());
  const link = await transport.connect(id, () => news('link', 'lost'));
  return {
    async battery() {
      const { level, charging } = await link.readBattery();
      return `${level}%${charging ? ', charging' : ''}`;
    },
    async week(progress) {
      const { records, failures } = await link.readHistory((done, total) =>
        progress(`${done} / ${total}`),
      );
      const failed = failures.map(({ key, reason }) => `${key}: ${reason}`);
      return [`${records.length} records`, ...failed].join('\n');
    },
  };
};

/** How to visit a device, if it is one that the app knows. */
export function visitOf({ name, localName, serviceUUIDs }: FoundDevice): Visit | undefined {
  const announced = name || localName;
  if (serviceUUIDs.some((uuid) => SERVICE_TO_TYPE[uuid])) return visitSensor;
  if (isGarminCandidate(announced, serviceUUIDs)) return visitGarmin;
  if (isIgpCandidate(announced, serviceUUIDs)) return visitIgp;
  if (isRingCandidate(announced, serviceUUIDs)) return visitRing;
  return undefined;
}
