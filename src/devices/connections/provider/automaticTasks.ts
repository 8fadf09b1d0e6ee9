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

/** The devices that are being synced, whoever began it. */
export function devicesAtWork({ garmin, igp, ring }: DeviceStates): string[] {
  const keys: string[] = [];
  if (garmin.target && deviceSyncBusy(garmin.job.phase)) keys.push(garminKey(garmin.target.id));
  // What only follows earlier uploads doesn't ask the device for new ones.
  if (igp.saved && deviceSyncBusy(igp.job.phase) && !igp.followsOnly)
    keys.push(igpKey(igp.saved.id));
  if (ring.saved && (ring.connecting || ring.syncing)) keys.push(ringKey(ring.saved.id));
  return keys;
}

/** The devices whose last sync broke off. */
export function devicesThatFailed({ garmin, igp, ring }: DeviceStates): string[] {
  const keys: string[] = [];
  if (garmin.target && garmin.job.phase === 'error') keys.push(garminKey(garmin.target.id));
  if (igp.saved && igp.job.phase === 'error') keys.push(igpKey(igp.saved.id));
  if (ring.saved && (ring.error || ring.syncFailed)) keys.push(ringKey(ring.saved.id));
  return keys;
}

const isAnyBusy = ({ garmin, igp, ring }: DeviceStates): boolean =>
  [garmin, igp].some(({ busy, job }) => busy || deviceSyncBusy(job.phase)) ||
  Boolean(ring.connecting || ring.syncing);

/** The next device to sync, if the way is free for it. */
export function nextTask(states: DeviceStates, tried: ReadonlySet<string>): Task | undefined {
  if (isAnyBusy(states)) return undefined;
  return tasksOf(states).find(({ key }) => !tried.has(key));
}
