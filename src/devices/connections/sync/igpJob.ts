/*
 * Runs the syncs of one user's bike computers and settles whether the app or the phone's
 * background sync has the device. The app's own progress lives in own and is changed through show;
 * publish then builds the visible state from it, from the parked checkpoints and from the
 * background snapshot, which overrides the rest. A run goes to the shared engine, wrapped in
 * borrowed, or to startBackground for devices that the background sync doesn't lend. Runs and
 * forgetting wait for loading, and after the end nothing more is published.
 */
import { routeProfiles } from '#/devices/protocols/routeProfiles';
import { parseJson } from '#/platform/parseJson';
import { prepareFileRides } from '#/rides/fileRides';
import type {
  IgpConnectionState,
  NearbyDevice,
  SyncRecipient,
} from '#/shell/chrome/deviceConnections';
import { countsOf } from './activities';
import { type DeviceSyncCheckpoint, IDLE_JOB, validCheckpoint } from './checkpoint';
import { createDeviceSync, NO_SYNC } from './deviceSync';
import { deviceTexts } from './deviceTexts';
import { deviceSyncFailure } from './failures';
import { connectIgp, IGP } from './igpLink';
import type { CheckpointShelf } from './keptSyncs';
import { createLiveState, type LiveState } from './liveState';
import {
  acquireNativeIgpWorkoutSession,
  hasNativeIgp,
  hasNativeIgpWorkouts,
  startNativeIgp,
} from './nativeIgp';
import { createNativeIgpSync } from './nativeIgpSync';
import { sameDevice } from './sameDevice';
import { isDevice, readStored } from './storedState';
import type { SyncRequest, SyncState } from './syncAttempt';

type State = IgpConnectionState & SyncState;
type RunOptions = Omit<SyncRequest, 'device'>;

/** The phone's own background sync has the device, and doesn't lend it. */
const isNativeOnly = ({ name }: NearbyDevice): boolean =>
  hasNativeIgp(name) && !hasNativeIgpWorkouts(name);

/** All that happens with the bike computers of one user; without a user, nothing. */
export function createIgpJob(owner: number | null) {
  const user = owner ?? 0;
  const key = `xelto:igp:${owner}`;
  /** What is remembered, once it has been read. */
  let loading: Promise<void> | undefined;
  let ended = false;
  let selfStart = false;
  let parked: DeviceSyncCheckpoint[] = [];
  /** The background sync has lent the device, and when it last did. */
  let isLent = false;
  let lentAt = 0;

  /** What the app's own syncs have to show. */
  let own: SyncState & Pick<State, 'saved' | 'items' | 'workoutSupport'> = {
    ...NO_SYNC,
    items: [],
    workoutSupport: 'unknown',
  };

  // publish uses live and sync, which are declared further down, so it mustn't be called before
  // this function has got past them.
  const native = createNativeIgpSync(user, () => publish());

  /** While the background sync is at work, its progress is shown in place of the app's own. */
  function background(): Partial<State> {
    const { snapshot } = native;
    // A snapshot from before the last loan is out of date and stays hidden: after a loan at 1000,
    // one begun at 900 is passed over and one begun at 1100 is shown. A missing start counts as 0,
    // so it shows just while nothing has been lent.
    const isNewer = lentAt === 0 || (snapshot?.startedAt ?? 0) > lentAt;
    if (!snapshot || isLent || !isNewer) return {};
    return {
      connected: snapshot.phase === 'receiving',
      job: { ...IDLE_JOB, ...snapshot, error: snapshot.error || undefined },
      restorable: native.isUnfinished(),
      recipient: { id: Number(snapshot.recipient) || user, name: snapshot.recipientName ?? '' },
    };
  }

  function publish(): void {
    if (ended) return;
    const { saved, workoutSupport, phase } = own;
    // Support that is still unknown counts as able, until the device is found not to take
    // workouts.
    const takesWorkouts = saved && !isNativeOnly(saved) && workoutSupport !== 'unsupported';
    live.set({
      ...own,
      connected: phase === 'connected',
      pendingDevices: parked.map(({ device }) => device),
      backgroundSupported: hasNativeIgp(saved?.name),
      autoSync: native.snapshot?.auto ?? false,
      canSendWorkouts: Boolean(takesWorkouts) && sync.isFree(),
      ...background(),
    });
  }

  function show(changes: Partial<typeof own>): void {
    const before = own.saved;
    own = { ...own, ...changes };
    // Compared by id, so new details of the same device don't call watch again.
    if (own.saved?.id !== before?.id) native.watch(own.saved, selfStart);
    publish();
  }

  async function keepParked(checkpoints: DeviceSyncCheckpoint[]): Promise<void> {
    // Memory changes before storage, since the shelf's lookups and the screen are answered from
    // it.
    parked = checkpoints;
    publish();
    if (parked.length === 0) await deviceTexts.remove(`${key}:parked`);
    else await deviceTexts.set(`${key}:parked`, JSON.stringify(parked));
  }

  const parkedWithout = (device: NearbyDevice) =>
    parked.filter((other) => !sameDevice(other.device, device));

  const shelf: CheckpointShelf = {
    hold: (text) => deviceTexts.set(`${key}:job`, text),
    clear: () => deviceTexts.remove(`${key}:job`),
    park: (checkpoint) => keepParked([...parkedWithout(checkpoint.device), checkpoint]),
    parked: async (device) => parked.find((other) => sameDevice(other.device, device)) ?? null,
    async drop(device) {
      const others = parkedWithout(device);
      // Without a match nothing has changed, and the write is spared.
      if (others.length < parked.length) await keepParked(others);
    },
  };

  /** Borrows the device for as long as the work takes. */
  async function borrowed(
    { device, automatic = false }: SyncRequest,
    recipient: SyncRecipient,
    signal: AbortSignal,
    work: () => Promise<void>,
  ): Promise<void> {
    if (!hasNativeIgpWorkouts(device.name)) return work();
    // Set before the session is asked for, so that background progress is already held back while
    // the loan is arranged.
    isLent = true;
    lentAt = Date.now();
    try {
      const session = await acquireNativeIgpWorkoutSession(
        user,
        device,
        recipient,
        automatic,
        () => !ended && !signal.aborted,
        () => void sync.pause(),
      );
      if (session) {
        await work();
        // The flag is true only if the job is still alive and the work left nothing to resume. A
        // release that fails doesn't turn finished work into an error.
        await session.release(!ended && !own.restorable).catch(() => undefined);
      } else show({ job: { ...IDLE_JOB, phase: 'paused' } });
    } catch (error) {
      const { code, stage } = deviceSyncFailure(error, 'connect');
      const failure = { phase: 'error', error: code, failedStage: stage } as const;
      // A failure after an abort is shown as a pause, not as an error.
      show({ job: { ...IDLE_JOB, ...(signal.aborted ? { phase: 'paused' } : failure) } });
    } finally {
      isLent = false;
      publish();
    }
  }

  const sync = createDeviceSync({
    owner: user,
    family: IGP,
    connect: connectIgp(user, (news) => show(news)),
    shelf,
    state: () => own,
    show,
    async reached({ device }) {
      // Taken before show replaces own.saved. Another device starts with unknown support, while
      // the same one keeps what was learned.
      const isOther = device.id !== own.saved?.id;
      show({ saved: device, ...(isOther && { workoutSupport: 'unknown' }) });
      await deviceTexts.set(key, JSON.stringify(device));
    },
    surround: borrowed,
  });

  /** Leaves the device to the background sync. */
  async function startBackground(device: NearbyDevice, automatic: boolean): Promise<void> {
    show({ workoutSupport: 'unsupported' });
    // The app's own sync gives way before the background one starts.
    await sync.pause();
    try {
      await startNativeIgp(user, device, automatic, () => !ended);
      if (ended) return;
      await deviceTexts.set(key, JSON.stringify(device));
      show({ saved: device, restorable: true });
      if (automatic) await native.awaitStart();
    } catch (error) {
      const { code } = deviceSyncFailure(error, 'connect');
      show({ job: { ...IDLE_JOB, phase: 'error', error: code } });
    }
  }

  async function run(device?: NearbyDevice, options: RunOptions = {}): Promise<void> {
    await loading;
    if (!loading || ended || device?.kind !== 'igp') return;
    if (!isNativeOnly(device)) await sync.start({ ...options, device });
    else if (!options.workoutIds) await startBackground(device, options.automatic ?? false);
  }

  async function runSaved(options?: RunOptions): Promise<void> {
    // own.saved is filled by load, and as an argument it would be read before run's own wait.
    await loading;
    await run(own.saved, options);
  }

  async function forget(deviceId?: string): Promise<boolean> {
    await loading;
    const { saved } = own;
    const devices = [saved, ...parked.map(({ device }) => device)];
    const device = devices.find((each) => each?.id === (deviceId ?? saved?.id));
    const isSaved = device?.id === saved?.id;
    // The saved device can't be forgotten while the background sync has unfinished work; a parked
    // one isn't held up by that.
    if (!device || (isSaved && native.isUnfinished())) return false;
    return sync.forget(device, async () => {
      await routeProfiles('igp', String(owner)).forget(device.id);
      // Forgetting a device that was just parked leaves the saved one and its state as they are.
      if (!isSaved) return;
      if (hasNativeIgp(device.name)) await native.forget();
      await deviceTexts.remove(key);
      show({ ...NO_SYNC, busy: true, target: undefined, recipient: undefined, error: undefined });
      show({ saved: undefined, items: [], workoutSupport: 'unknown' });
    });
  }

  const live: LiveState<State> = createLiveState<State>({
    ...own,
    connected: false,
    pendingDevices: [],
    backgroundSupported: false,
    autoSync: false,
    canSendWorkouts: false,
    connect: run,
    syncAll: () => runSaved(),
    syncAutomatically: () => runSaved({ automatic: true }),
    sendWorkout: (id) => runSaved({ workoutIds: [id] }),
    sync: () => runSaved(),
    resume: () => runSaved({ resume: true }),
    pause() {
      // Both syncs are told to pause, and a failure of the background one is ignored.
      if (hasNativeIgp(own.saved?.name)) void native.pause()?.catch(() => undefined);
      void sync.pause();
    },
    forget,
  });

  async function load(): Promise<void> {
    const texts = await readStored([key, `${key}:job`, `${key}:parked`], () => !ended);
    if (!texts) return;
    const [saved, held, list] = texts.map(parseJson);
    const isKept = (value: unknown) => validCheckpoint(value, 'igp');
    parked = Array.isArray(list) ? list.filter(isKept) : [];
    // Shown before the rides are prepared, so the device is there to see during that wait.
    if (isDevice(saved, 'igp')) show({ saved });
    const checkpoint = validCheckpoint(held, 'igp') ? held : null;
    publish();
    if (!checkpoint && parked.length === 0) return;
    await prepareFileRides();
    if (ended) return;
    sync.restore(checkpoint, parked);
    if (!checkpoint) return;
    const { device, plansPending } = checkpoint;
    show({ saved: device });
    // With 5 of 5 received and 3 done, the remaining 2 are followed up at once. With 4 of 5
    // received, or plans still pending, the checkpoint waits to be resumed.
    const { received, done, total } = countsOf(checkpoint, user);
    // What is left to do with them needs no device.
    if (received === total && done < total && !plansPending && !hasNativeIgp(device.name)) {
      void sync.start({ device, resume: true, followsOnly: true });
    }
  }

  return {
    state: live.get,
    subscribe: live.subscribe,
    setRecipient(next: SyncRecipient | undefined): void {
      sync.setRecipient(next);
      publish();
    },
    /** Whether the background sync begins by itself. */
    setSelfStart(starts: boolean): void {
      if (starts === selfStart) return;
      selfStart = starts;
      native.watch(own.saved, selfStart);
    },
    start(): void {
      if (owner) loading = load();
    },
    end(): void {
      // Set first, so that nothing reported while stopping is published.
      ended = true;
      sync.end();
      if (owner) native.end();
    },
  };
}
