import { DebugLogger } from '#/backend/services/logger';
import type { Id } from '#/backend/types';
import { cancelled } from '#/devices/protocols/wire/deviceRequest';
import { parseJson } from '#/platform/parseJson';
import { fileRides } from '#/rides/fileRides';
import { outbox } from '#/rides/outbox';
import {
  type DeviceSyncJob,
  deviceSyncPercent,
  type NearbyDevice,
  type SyncOptions,
  type SyncRecipient,
} from '#/shell/chrome/deviceConnections';
import { countsOf, hasWorkLeftHere } from './activities';
import { addListed, type DeviceSyncCheckpoint, IDLE_JOB } from './checkpoint';
import {
  type ConnectDevice,
  createLinkKeeper,
  type DeviceLink,
  type LinkPhase,
} from './deviceLink';
import { deviceTexts } from './deviceTexts';
import { DeviceQueueFailure, deviceSyncFailure, failureAt, isFileFault } from './failures';
import { FileFaults } from './fileFaults';
import type { KeptSyncs } from './keptSyncs';
import { sameDevice } from './sameDevice';
import { type DeviceFamily, pushWorkouts, syncActivities } from './syncRun';

/** What is shown of the syncs with a family of devices. */
export interface SyncState {
  busy: boolean;
  reaching: boolean;
  followsOnly: boolean;
  /** Of the link. */
  phase: LinkPhase;
  job: DeviceSyncJob;
  error?: string;
  /** The device that `job` belongs to. */
  target?: NearbyDevice;
  /** The last one of each device, by its id, where a family shows them all. */
  deviceJobs?: Record<string, DeviceSyncJob>;
  recipient?: SyncRecipient;
  restorable: boolean;
}

export interface SyncRequest extends SyncOptions {
  device: NearbyDevice;
  /** Sends these in place of the week's workouts. */
  workoutIds?: readonly Id[];
  /** Goes on with what is kept, and connects the device only when it has to. */
  resume?: boolean;
  /** Only the server's work on earlier uploads is left. */
  followsOnly?: boolean;
}

export interface SyncHost {
  owner: number;
  family: DeviceFamily;
  connect: ConnectDevice;
  state(): SyncState;
  show(patch: Partial<SyncState>): void;
  /** The device has answered: it is one of the user's from now on. */
  reached(link: DeviceLink): Promise<void>;
}

interface AttemptParts {
  host: SyncHost;
  kept: KeptSyncs;
  request: SyncRequest;
  /** For whom new files are. */
  newRecipient: SyncRecipient;
  signal: AbortSignal;
  /** Whether nobody may write for this user any more. */
  hasEnded(): boolean;
  /** Told when all is done but the closing of the link. */
  over(): void;
}

export const faultsKey = ({ owner, family }: SyncHost, { id }: NearbyDevice): string =>
  `xelto:${family.kind}:${owner}:faults:${id}`;

/** One sync with one device, up to the last upload. Its outcome is shown and never thrown. */
export async function attemptSync({
  host,
  kept,
  request,
  newRecipient,
  signal,
  hasEnded,
  over,
}: AttemptParts): Promise<void> {
  const { owner, family, connect, state, show } = host;
  const { device, workoutIds, automatic = false, resume = false, followsOnly = false } = request;
  const active = () => !hasEnded() && !signal.aborted;
  const showJob = (patch: Partial<DeviceSyncJob>) => {
    const job = { ...state().job, ...patch };
    show({ job: { ...job, least: deviceSyncPercent(job) } });
  };
  const isPress = !automatic && !followsOnly;
  const faults = new FileFaults(isPress);
  let knownFaults = '{}';
  let checkpoint: DeviceSyncCheckpoint | null = null;
  let hasAnswered = false;
  let isShown = false;
  /** What the app begins by itself is shown once there is something to do. */
  function reveal(): void {
    if (isShown) return;
    isShown = true;
    const { held } = kept;
    const counts = held && sameDevice(held.device, device) ? countsOf(held, owner) : {};
    const phase = followsOnly ? 'processing' : 'connecting';
    const least = resume ? deviceSyncPercent(state().job) : 0;
    show({ target: device, job: { ...IDLE_JOB, ...counts, phase, least }, error: undefined });
  }

  const links = createLinkKeeper({
    connect,
    device,
    active,
    signal,
    show: (phase) => isShown && show({ phase }),
    async opened(link) {
      if (!hasAnswered) {
        const listed = await link.list(signal).catch((error) => {
          throw new DeviceQueueFailure(error, 'receive');
        });
        if (!active()) throw cancelled();
        checkpoint ??= { version: 1, device, items: [], processed: [], recipient: newRecipient };
        addListed(checkpoint, listed);
        hasAnswered = true;
      }
      if (checkpoint) checkpoint.device = link.device;
      reveal();
      show({ reaching: false, target: link.device });
      await host.reached(link).catch((error) => {
        throw new DeviceQueueFailure(error, 'archive');
      });
    },
  });

  /** What can be gone on with; without the device that is only what lies on the phone. */
  async function prepare(): Promise<{ work: DeviceSyncCheckpoint; away: unknown }> {
    let away: unknown = null;
    await outbox.resume(fileRides);
    // What lies on the phone needs no device.
    if (isPress) outbox.pushAll();
    checkpoint = await kept.of(device);
    // One that names nobody is the user's own, whoever is selected by now.
    if (checkpoint) checkpoint.recipient ??= { id: owner, name: '' };
    const recipient = checkpoint?.recipient ?? newRecipient;
    if (workoutIds && recipient.id !== newRecipient.id) {
      throw new DeviceQueueFailure(new Error('DEVICE_OTHER_JOB'), 'send');
    }
    knownFaults = (await deviceTexts.get(faultsKey(host, device))) ?? knownFaults;
    Object.assign(faults.record, parseJson(knownFaults));
    if (!checkpoint || !resume) {
      await links.open().catch((error) => {
        away = failureAt(links.reasonOf(error), 'connect');
      });
    }
    if (!checkpoint || !active() || (away && !hasWorkLeftHere(checkpoint, owner))) {
      throw away ?? cancelled();
    }
    if (!resume) Object.assign(checkpoint, { plansPending: true, workoutIds });
    else if (!family.asksForWorkouts) checkpoint.plansPending = true;
    await kept.take(checkpoint).catch((error) => {
      throw new DeviceQueueFailure(error, 'archive');
    });
    return { work: checkpoint, away };
  }

  async function transfer(): Promise<void> {
    const { work, away } = await prepare();
    reveal();
    const recipient = work.recipient ?? newRecipient;
    show({ recipient });
    const save = async (text: string) => {
      if (!hasEnded()) await kept.save(text);
    };
    const common = { family, owner, recipient, checkpoint: work, links, active, signal };
    const parts = { ...common, faults, save, show: showJob };
    let unsent: unknown = null;
    if (work.plansPending && !away) {
      showJob({ phase: 'sending', plannedTotal: 0, sent: 0 });
      unsent = await pushWorkouts(parts, work.workoutIds);
      if (!unsent) Object.assign(work, { plansPending: false, workoutIds: undefined });
    }
    const { isLeft, waiting, refusals, failure } = await syncActivities(parts);
    const nowFaults = JSON.stringify(faults.record);
    if (nowFaults !== knownFaults) await deviceTexts.set(faultsKey(host, device), nowFaults);
    if (!isLeft) await kept.letGo(work.device);
    if (!failure || isFileFault(failure)) showJob({ refused: refusals.length });
    if (failure) throw failure;
    if (refusals[0]) throw new DeviceQueueFailure(new Error(refusals[0]), 'processing');
    if (unsent) throw new DeviceQueueFailure(unsent, 'send');
    if (away) throw away;
    showJob({ phase: waiting ? 'waiting' : 'complete', bytes: 0, size: 0 });
  }

  function tellFailure(error: unknown): void {
    const { cause, stage } = failureAt(error, 'processing');
    const { code } = deviceSyncFailure(cause, stage);
    if (!signal.aborted) DebugLogger.localError(family.tag, code, { stage });
    if (!isShown) return;
    if (automatic && !hasAnswered) {
      showJob({ phase: state().restorable ? 'paused' : 'complete' });
    } else if (signal.aborted) showJob({ phase: 'paused', bytes: 0, size: 0 });
    else {
      showJob({ phase: 'error', error: code, failedStage: stage });
      show({ error: code });
    }
  }

  show({ reaching: automatic, followsOnly });
  if (!automatic) reveal();
  try {
    await transfer();
  } catch (error) {
    if (!hasEnded()) tellFailure(error);
  }
  over();
  links.release();
  await links.closed();
  show({ phase: 'idle' });
}
