/*
 * Holds the state of one user's Garmin devices and ties the shared sync engine to storage, to the
 * link and to the screen. Starting it reads the remembered devices and checkpoint, and syncs and
 * forgetting wait for that reading before they look at the current device. The engine reports back
 * through show, which merges changes into the live state, and through reached, which stores the
 * device. Once the job has ended, show changes nothing more, so late results of awaited work don't
 * reach the screen.
 */
import { forgetWatch } from '#/devices/protocols/garmin/forgetWatch';
import { parseJson } from '#/platform/parseJson';
import { prepareFileRides } from '#/rides/fileRides';
import type {
  GarminConnectionState,
  NearbyDevice,
  SyncRecipient,
} from '#/shell/chrome/deviceConnections';
import { parseCheckpoint, validCheckpoint } from './checkpoint';
import { createDeviceSync, NO_SYNC } from './deviceSync';
import { deviceTexts } from './deviceTexts';
import { connectGarmin, GARMIN } from './garminLink';
import type { CheckpointShelf } from './keptSyncs';
import { createLiveState, type LiveState } from './liveState';
import { sameDevice } from './sameDevice';
import { isDevice, readStored } from './storedState';
import type { SyncRequest, SyncState } from './syncAttempt';

const MOST_DEVICES = 30;

function garminShelf(key: string): CheckpointShelf {
  // One key per device, so parking a second checkpoint for the same id replaces the first.
  const pendingKey = ({ id }: NearbyDevice) => `${key}:pending:${id}`;
  return {
    hold: (text) => deviceTexts.set(key, text),
    clear: () => deviceTexts.remove(key),
    park: (checkpoint) =>
      deviceTexts.set(pendingKey(checkpoint.device), JSON.stringify(checkpoint)),
    parked: async (device) => parseCheckpoint(await deviceTexts.get(pendingKey(device)), 'garmin'),
    drop: (device) => deviceTexts.remove(pendingKey(device)),
  };
}

type State = GarminConnectionState & SyncState;
type RunOptions = Omit<SyncRequest, 'device'>;

const isGarmin = (value: unknown) => isDevice(value, 'garmin');

/** All that happens with the watches and bike computers of one user; without a user, nothing. */
export function createGarminJob(owner: number | null, automatic: boolean) {
  const key = `xelto:garmin:${owner}`;
  /** What is remembered, once it has been read. */
  let loading: Promise<void> | undefined;
  let ended = false;

  function show(changes: Partial<State>): void {
    if (ended) return;
    const { target = live.get().target, job } = changes;
    const deviceJobs = job && target && { ...live.get().deviceJobs, [target.id]: job };
    // A target that is present but undefined clears saved, whereas the default above falls back to
    // the current one. So show({ target: undefined }) empties saved, and show({ job }) leaves it
    // and files the job under the current target's id.
    const saved = 'target' in changes ? changes.target : target;
    live.set({ ...(deviceJobs && { deviceJobs }), ...changes, saved });
  }

  async function keepDevices(savedDevices: NearbyDevice[]): Promise<void> {
    show({ savedDevices });
    if (savedDevices.length === 0) await deviceTexts.remove(`${key}:devices`);
    else await deviceTexts.set(`${key}:devices`, JSON.stringify(savedDevices));
  }

  const sync = createDeviceSync({
    owner: owner ?? 0,
    family: GARMIN,
    connect: connectGarmin(owner ?? 0, (news) => show(news)),
    shelf: garminShelf(key),
    state: () => live.get(),
    show,
    async reached({ device }) {
      const others = live.get().savedDevices.filter((other) => !sameDevice(other, device));
      await deviceTexts.set(`${key}:device`, JSON.stringify(device));
      // The device just reached moves to the end, so when a 31st comes in, the one reached longest
      // ago falls out.
      await keepDevices([...others, device].slice(-MOST_DEVICES));
    },
  });

  async function run(device?: NearbyDevice, options: RunOptions = {}): Promise<void> {
    await loading;
    // loading stays undefined without a user, and the job may have ended during the wait, so both
    // are checked after it.
    if (loading && !ended && device) await sync.start({ ...options, device });
  }

  async function runCurrent(options?: RunOptions): Promise<void> {
    // The target is an argument of run and would be read before run's own wait, when nothing is
    // loaded yet.
    await loading;
    await run(live.get().target, options);
  }

  async function forget(deviceId?: string): Promise<boolean> {
    await loading;
    const { target, savedDevices } = live.get();
    const device = [target, ...savedDevices].find((each) => each?.id === (deviceId ?? target?.id));
    if (!device) return false;
    return sync.forget(device, async () => {
      const { id, reconnectId = id } = device;
      await forgetWatch(String(owner), [id, reconnectId]);
      // Read again, because the state may have changed while the watch was being forgotten.
      const now = live.get();
      await keepDevices(now.savedDevices.filter((other) => !sameDevice(other, device)));
      const { [id]: _, ...deviceJobs } = now.deviceJobs;
      show({ deviceJobs });
      if (!now.target || !sameDevice(now.target, device)) return;
      await deviceTexts.remove(`${key}:device`);
      show({ ...NO_SYNC, busy: true, target: undefined, recipient: undefined, info: undefined });
      // With target undefined, show files a job under the device that was still current, so the
      // entry removed above could come back and is taken out again.
      show({ deviceJobs });
    });
  }

  const live: LiveState<State> = createLiveState<State>({
    ...NO_SYNC,
    phase: 'idle',
    automatic,
    savedDevices: [],
    deviceJobs: {},
    connect: run,
    sync: () => runCurrent(),
    resume: () => runCurrent({ resume: true }),
    sendWorkout: (id) => runCurrent({ workoutIds: [id] }),
    disconnect: sync.pause,
    pause: () => void sync.pause(),
    forget,
  });

  async function load(): Promise<void> {
    const keys = [key, `${key}:device`, `${key}:devices`];
    const texts = await readStored(keys, () => !ended);
    if (!texts) return;
    const [checkpoint, device, list] = texts.map(parseJson);
    const devices: NearbyDevice[] = Array.isArray(list) ? list.filter(isGarmin) : [];
    if (isDevice(device, 'garmin')) {
      const others = devices.filter((other) => !sameDevice(other, device));
      show({ target: device, savedDevices: [...others, device] });
    } else show({ savedDevices: devices.slice(0, MOST_DEVICES) });
    await prepareFileRides();
    if (!ended && validCheckpoint(checkpoint, 'garmin')) {
      const isCurrent = isDevice(device, 'garmin') && sameDevice(device, checkpoint.device);
      // For the current device, the address stored with it replaces the checkpoint's, so the
      // restored sync connects by that one.
      if (isCurrent && device.reconnectId) checkpoint.device.reconnectId = device.reconnectId;
      sync.restore(checkpoint);
    }
  }

  return {
    state: live.get,
    subscribe: live.subscribe,
    setRecipient: (recipient: SyncRecipient | undefined) => sync.setRecipient(recipient),
    start(): void {
      if (owner) loading = load();
    },
    end(): void {
      // Set first, so that nothing reported while stopping is shown.
      ended = true;
      sync.end();
    },
  };
}
