import {
  deviceSyncBusy,
  type GarminConnectionState,
  type IgpConnectionState,
  type RingConnectionState,
} from '#/shell/chrome/deviceConnections';

export interface DeviceStates {
  garmin: GarminConnectionState;
  igp: IgpConnectionState;
  ring: RingConnectionState;
}

interface Task {
  key: string;
  /** Reads the states anew: they change while it runs. */
  run(latest: () => DeviceStates): Promise<unknown>;
}

const garminKey = (id: string) => `garmin:${id}`;
const igpKey = (id: string) => `igp:${id}`;
const ringKey = (id: string) => `ring:${id}`;

/** All remembered devices, in the order in which they are synced. */
function tasksOf({ garmin, igp, ring }: DeviceStates): Task[] {
  const { saved } = ring;
  const tasks: Task[] = garmin.savedDevices.map((device) => ({
    key: garminKey(device.id),
    run: (latest) => latest().garmin.connect(device, { automatic: true }),
  }));
  if (igp.saved) {
    tasks.unshift({
      key: igpKey(igp.saved.id),
      run: (latest) => latest().igp.syncAutomatically(),
    });
  }
  if (saved) {
    tasks.unshift({
      key: ringKey(saved.id),
      async run(latest) {
        if (!latest().ring.connected) {
          await latest().ring.connect(saved, { sync: false, automatic: true });
        }
        await latest().ring.syncHistory();
      },
    });
  }
  return tasks;
}

/** The keys of the devices at hand of which something is so. */
function keysWhere(
  { garmin, igp, ring }: DeviceStates,
  isSo: Record<keyof DeviceStates, unknown>,
): string[] {
  const keys: string[] = [];
  if (garmin.target && isSo.garmin) keys.push(garminKey(garmin.target.id));
  if (igp.saved && isSo.igp) keys.push(igpKey(igp.saved.id));
  if (ring.saved && isSo.ring) keys.push(ringKey(ring.saved.id));
  return keys;
}

/** The devices that are being synced, whoever began it. */
export const devicesAtWork = (states: DeviceStates): string[] =>
  keysWhere(states, {
    garmin: deviceSyncBusy(states.garmin.job.phase),
    // What only follows earlier uploads doesn't ask the device for new ones.
    igp: deviceSyncBusy(states.igp.job.phase) && !states.igp.followsOnly,
    ring: states.ring.connecting || states.ring.syncing,
  });

/** The devices whose last sync broke off. */
export const devicesThatFailed = (states: DeviceStates): string[] =>
  keysWhere(states, {
    garmin: states.garmin.job.phase === 'error',
    igp: states.igp.job.phase === 'error',
    ring: states.ring.error || states.ring.syncFailed,
  });

const isAnyBusy = ({ garmin, igp, ring }: DeviceStates): boolean =>
  [garmin, igp].some(({ busy, job }) => busy || deviceSyncBusy(job.phase)) ||
  Boolean(ring.connecting || ring.syncing);

/** The next device to sync, if the way is free for it. */
export function nextTask(states: DeviceStates, tried: ReadonlySet<string>): Task | undefined {
  if (isAnyBusy(states)) return undefined;
  return tasksOf(states).find(({ key }) => !tried.has(key));
}
