import { getHttpStatus } from '#/backend/http/errors';
import { DebugLogger } from '#/backend/services/logger';
import { holdRestart } from '#/backend/services/restartHolds';
import type { Id } from '#/backend/types';
import type {
  DeviceSyncJob,
  NearbyDevice,
  SyncOptions,
  SyncRecipient,
} from '#/shell/chrome/deviceConnections';
import {
  addListed,
  countsOf,
  type DeviceSyncCheckpoint,
  hasUnsentFiles,
  hasWorkLeftHere,
  IDLE_JOB,
  parsed,
} from './checkpoint';
import {
  type ConnectDevice,
  createLinkKeeper,
  type DeviceLink,
  type LinkPhase,
} from './deviceLink';
import { deviceTexts } from './deviceTexts';
import { cancelled, DeviceQueueFailure, deviceSyncFailure, failureAt } from './failures';
import { FileFaults } from './fileFaults';
import { sameDevice } from './sameDevice';
import { type DeviceFamily, pushWorkouts, type RunParts, syncActivities } from './syncRun';

/** Where unfinished syncs are kept: the one to go on with, and those of other devices. */
export interface CheckpointShelf {
  hold(text: string): Promise<void>;
  clear(): Promise<void>;
  park(checkpoint: DeviceSyncCheckpoint): Promise<void>;
  parked(device: NearbyDevice): Promise<DeviceSyncCheckpoint | null>;
  drop(device: NearbyDevice): Promise<void>;
}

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
  recipient?: SyncRecipient;
  restorable: boolean;
}

export const NO_SYNC: SyncState = {
  busy: false,
  reaching: false,
  followsOnly: false,
  phase: 'idle',
  job: IDLE_JOB,
  restorable: false,
};

interface SyncHost {
  owner: number;
  family: DeviceFamily;
  connect: ConnectDevice;
  shelf: CheckpointShelf;
  state(): SyncState;
  show(patch: Partial<SyncState>): void;
  /** The device has answered: it is one of the user's from now on. */
  reached(link: DeviceLink): Promise<void>;
  /** Runs a sync between steps that the family needs before and after it. */
  surround?(request: SyncRequest, signal: AbortSignal, work: () => Promise<void>): Promise<void>;
}

export interface SyncRequest extends SyncOptions {
  device: NearbyDevice;
  /** Sends these in place of the week's workouts. */
  workoutIds?: readonly Id[];
  /** Goes on with what is kept, and connects the device only when it has to. */
  resume?: boolean;
  followsOnly?: boolean;
}

interface Run {
  controller: AbortController;
  done: Promise<void>;
}

/**
 * Syncs the devices of one family and one user, one at a time. What is unfinished is kept until the
 * device is synced again, whatever ends it.
 */
export function createDeviceSync({
  owner,
  family,
  connect,
  shelf,
  state,
  show,
  reached,
  surround = (_request, _signal, work) => work(),
}: SyncHost) {
  const self: SyncRecipient = { id: owner, name: '' };
  let newRecipient = self;
  let held: DeviceSyncCheckpoint | null = null;
  let current: Run | null = null;
  let ended = false;

  const recipientOf = (checkpoint: DeviceSyncCheckpoint | null): SyncRecipient =>
    checkpoint ? (checkpoint.recipient ?? self) : newRecipient;
  const faultsKey = ({ id }: NearbyDevice) => `xelto:${family.kind}:${owner}:faults:${id}`;
  const isHeldFor = (device: NearbyDevice) => held !== null && sameDevice(held.device, device);
  const keptFor = async (device: NearbyDevice) => (isHeldFor(device) ? held : shelf.parked(device));

  async function hold(checkpoint: DeviceSyncCheckpoint): Promise<void> {
    if (held && held !== checkpoint && !isHeldFor(checkpoint.device)) await shelf.park(held);
    held = checkpoint;
    show({ restorable: true, recipient: recipientOf(checkpoint) });
    await shelf.hold(JSON.stringify(checkpoint));
  }

  async function letGo(device: NearbyDevice): Promise<void> {
    if (isHeldFor(device)) {
      held = null;
      show({ restorable: false });
      await shelf.clear();
    }
    await shelf.drop(device);
  }

  /** Lets only one piece of work at a time touch the devices. */
  async function exclusively(work: (controller: AbortController) => Promise<void>): Promise<void> {
    const controller = new AbortController();
    const release = holdRestart();
    const run: Run = { controller, done: Promise.resolve() };
    current = run;
    show({ busy: true });
    run.done = work(controller).finally(() => {
      release();
      current = null;
      show({ busy: false, reaching: false, followsOnly: false });
    });
    await run.done;
  }

  async function start(request: SyncRequest): Promise<void> {
    if (current) {
      const isStopping = current.controller.signal.aborted;
      if (!isStopping && (request.automatic || !state().reaching)) return;
      current.controller.abort();
      await current.done;
    }
    if (current || ended) return;
    await exclusively(({ signal }) => surround(request, signal, () => sync(request, signal)));
  }

  async function sync(request: SyncRequest, signal: AbortSignal): Promise<void> {
    const { device, workoutIds, automatic = false, resume = false, followsOnly = false } = request;
    const active = () => !ended && !signal.aborted;
    const before = state();
    let checkpoint: DeviceSyncCheckpoint | null = null;
    let hasAnswered = false;
    let workedHere = false;
    const showJob = (patch: Partial<DeviceSyncJob>) => show({ job: { ...state().job, ...patch } });
    const faults = new FileFaults();

    const links = createLinkKeeper({
      connect,
      device,
      active,
      signal,
      show: (phase, error) => show({ phase, ...(error && !automatic && { error: error.message }) }),
      async opened(link) {
        if (!hasAnswered) {
          const listed = await link.list(signal).catch((error) => {
            throw new DeviceQueueFailure(error, 'receive');
          });
          if (!active()) throw cancelled();
          const files = listed.filter((item) => !faults.isAside(item));
          if (checkpoint) addListed(checkpoint, files);
          const began = { version: 1, items: files, processed: [] } as const;
          checkpoint ??= { ...began, device, recipient: newRecipient, processed: [] };
        }
        hasAnswered = true;
        if (checkpoint) checkpoint.device = link.device;
        show({ reaching: false, target: link.device });
        await reached(link);
      },
    });

    /** Fails with what went wrong first. */
    async function transfer(): Promise<void> {
      checkpoint = await keptFor(device);
      const recipient = recipientOf(checkpoint);
      show({ recipient });
      if (workoutIds && recipient.id !== newRecipient.id) {
        throw new DeviceQueueFailure(new Error('DEVICE_OTHER_JOB'), 'send');
      }
      Object.assign(faults.record, parsed(await deviceTexts.get(faultsKey(device))));
      let away: unknown = null;
      if (!checkpoint || !resume) {
        await links.open().catch((error) => {
          away = failureAt(links.reasonOf(error), 'connect');
        });
        // What lies on the phone can be sent without the device.
        if (away && (!active() || !checkpoint || !hasWorkLeftHere(checkpoint))) throw away;
      }
      const work = checkpoint as DeviceSyncCheckpoint;
      if (!resume) Object.assign(work, { plansPending: true, workoutIds });
      await hold(work).catch((error) => {
        throw new DeviceQueueFailure(error, 'archive');
      });
      workedHere = true;
      const save = async (text: string) => {
        if (!ended) await shelf.hold(text);
      };
      const parts: RunParts = {
        ...{ family, owner, recipient, checkpoint: work, links, faults, active, signal, save },
        show: showJob,
      };
      let unsent: unknown = null;
      if (work.plansPending && !away) {
        showJob({ phase: 'sending', plannedTotal: 0, sent: 0, ...countsOf(work) });
        unsent = await pushWorkouts(parts, work.workoutIds);
        if (!unsent) Object.assign(work, { plansPending: false, workoutIds: undefined });
      }
      let failure: unknown = null;
      const { waiting } = await syncActivities(parts).catch((error) => {
        if (!active()) throw error;
        failure = error;
        return { waiting: true };
      });
      await deviceTexts.set(faultsKey(device), JSON.stringify(faults.record));
      const done = new Set(work.processed);
      const isLeft = work.items.some((item) => !done.has(item.timestamp) && !faults.isAside(item));
      if (!isLeft || isForbidden(failure)) await letGo(work.device);
      if (failure) throw failure;
      if (unsent) throw new DeviceQueueFailure(unsent, 'send');
      if (away) throw away;
      showJob({ phase: waiting ? 'waiting' : 'complete', bytes: 0, size: 0 });
    }

    function tellFailure(error: unknown): void {
      const { cause, stage } = failureAt(error, 'processing');
      const { code } = deviceSyncFailure(cause, stage);
      if (!signal.aborted) DebugLogger.localError(family.tag, code, { stage });
      if (automatic && !hasAnswered) {
        show(workedHere ? { error: before.error } : { ...before, busy: true });
        if (workedHere) showJob({ phase: state().restorable ? 'paused' : 'complete' });
      } else if (signal.aborted) showJob({ phase: 'paused', bytes: 0, size: 0 });
      else {
        showJob({ phase: 'error', error: code, failedStage: stage });
        show({ error: code });
      }
    }

    const phase = followsOnly ? 'processing' : 'connecting';
    const kept = held && isHeldFor(device) ? countsOf(held) : {};
    show({ reaching: automatic, followsOnly, target: device, error: undefined });
    show({ job: { ...IDLE_JOB, ...kept, phase } });
    await transfer().catch((error) => {
      if (!ended) tellFailure(error);
    });
    links.release();
    await links.closed();
    show({ phase: 'idle' });
  }

  return {
    start,
    /** Shows what was left unfinished. */
    restore(checkpoint: DeviceSyncCheckpoint): void {
      held = checkpoint;
      const { device } = checkpoint;
      const job: DeviceSyncJob = { ...IDLE_JOB, ...countsOf(checkpoint), phase: 'paused' };
      show({ restorable: true, recipient: recipientOf(checkpoint), target: device, job });
    },
    /** For whom new syncs are. */
    setRecipient(recipient: SyncRecipient | undefined): void {
      newRecipient = recipient ?? self;
    },
    /** Whose workouts can be sent to the device now: nobody else's sync is unfinished there. */
    isFree: (): boolean => !held || recipientOf(held).id === newRecipient.id,
    async pause(): Promise<void> {
      const run = current;
      if (!run) return;
      run.controller.abort();
      if (!state().reaching) show({ job: { ...state().job, phase: 'paused' } });
      await run.done;
    },
    /** Refused while files lie on this phone that the server hasn't got, and while something runs. */
    async forget(device: NearbyDevice, remove: () => Promise<void>): Promise<boolean> {
      if (current || ended) return false;
      let isForgotten = false;
      await exclusively(async () => {
        const kept = await keptFor(device);
        if (ended || (kept && hasUnsentFiles(kept))) return;
        await letGo(device);
        await deviceTexts.remove(faultsKey(device));
        if (ended) return;
        await remove();
        isForgotten = !ended;
      });
      return isForgotten;
    },
    end(): void {
      ended = true;
      current?.controller.abort();
    },
  };
}

/** The athlete's files aren't this user's to send any more. */
const isForbidden = (failure: unknown): boolean =>
  getHttpStatus(failure instanceof DeviceQueueFailure ? failure.cause : failure) === 403;
