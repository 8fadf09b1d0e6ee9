import { holdRestart } from '#/backend/services/restartHolds';
import { outbox } from '#/rides/outbox';
import {
  type DeviceSyncJob,
  deviceSyncBusy,
  type NearbyDevice,
  type SyncRecipient,
} from '#/shell/chrome/deviceConnections';
import { type countsOf, hasUnsentFiles, openCounts } from './activities';
import { type DeviceSyncCheckpoint, IDLE_JOB } from './checkpoint';
import { deviceTexts } from './deviceTexts';
import { type CheckpointShelf, createKeptSyncs } from './keptSyncs';
import { sameDevice } from './sameDevice';
import {
  attemptSync,
  faultsKey,
  type SyncHost,
  type SyncRequest,
  type SyncState,
} from './syncAttempt';

export const NO_SYNC: SyncState = {
  busy: false,
  reaching: false,
  followsOnly: false,
  phase: 'idle',
  job: IDLE_JOB,
  restorable: false,
};

interface DeviceSyncParts extends SyncHost {
  shelf: CheckpointShelf;
  /** Runs a sync between steps that the family needs before and after it. */
  surround?(
    request: SyncRequest,
    recipient: SyncRecipient,
    signal: AbortSignal,
    work: () => Promise<void>,
  ): Promise<void>;
}

interface Work {
  controller: AbortController;
  done: Promise<void>;
  /** Nothing but the closing of the link is left. */
  isOver: boolean;
}

type Counts = ReturnType<typeof countsOf>;

/** What a stopped sync has come to once its last ride has arrived; nothing while something is left of it. */
function endOf(
  { phase, failedStage, done, plannedTotal, sent }: DeviceSyncJob,
  { plansPending, workoutIds }: DeviceSyncCheckpoint,
  counts: Counts,
): DeviceSyncJob | undefined {
  const haveArrived = done < counts.total && counts.done === counts.total;
  // What went wrong with the device isn't over, nor has it got what was chosen for it.
  const isOfDevice = phase === 'error' && failedStage !== 'processing';
  if (!haveArrived || isOfDevice || workoutIds) return undefined;
  // Each sync begins with the week's workouts: those that are still to be sent wait for the next.
  return plansPending
    ? IDLE_JOB
    : { ...IDLE_JOB, ...counts, plannedTotal, sent, phase: 'complete' };
}

/**
 * Syncs the devices of one family and one user, one at a time. What is unfinished is kept until the
 * device is synced again, whatever ended it.
 */
export function createDeviceSync({ shelf, surround, ...host }: DeviceSyncParts) {
  const { owner, state, show } = host;
  const self: SyncRecipient = { id: owner, name: '' };
  let selected = self;
  let current: Work | null = null;
  let ended = false;
  let stopCounting = () => {};

  const kept = createKeptSyncs(shelf, (held) =>
    show({ restorable: held !== null, ...(held && { recipient: held.recipient ?? self }) }),
  );

  /** Lets only one piece of work at a time touch the devices. */
  async function exclusively(run: (work: Work) => Promise<void>): Promise<void> {
    const release = holdRestart();
    const controller = new AbortController();
    const work: Work = { controller, done: Promise.resolve(), isOver: false };
    current = work;
    stopCounting();
    show({ busy: true });
    work.done = run(work).finally(() => {
      release();
      current = null;
      leaveOthers();
      show({ busy: false, reaching: false, followsOnly: false });
      countOn();
    });
    await work.done;
  }

  /** What a sync for another athlete has come to says nothing about whoever is selected now. */
  function leaveOthers(): void {
    const { job, recipient = self } = state();
    const isOver = !current && !kept.held && job.phase !== 'idle';
    if (isOver && recipient.id !== selected.id) show({ job: IDLE_JOB, error: undefined });
  }

  /** A press takes the place of what is over, and of what the app only tries by itself. */
  const givesWay = ({ controller, isOver }: Work, isPress: boolean) =>
    controller.signal.aborted || isOver || (isPress && state().reaching);

  async function makeRoom(isPress: boolean): Promise<void> {
    // The end of one may begin another: where its last ride has arrived, what is kept of it goes.
    while (current && givesWay(current, isPress)) {
      current.controller.abort();
      await current.done;
    }
  }

  async function start(request: SyncRequest): Promise<void> {
    // Another athlete may be selected while it waits for its turn.
    const newRecipient = selected;
    await makeRoom(!request.automatic);
    if (current || ended) return;
    const { held } = kept;
    const isHeld = held !== null && sameDevice(held.device, request.device);
    show({ recipient: isHeld ? (held.recipient ?? self) : newRecipient });
    await exclusively(async (work) => {
      const { signal } = work.controller;
      const attempt = () =>
        attemptSync({
          host,
          kept,
          request,
          newRecipient,
          signal,
          hasEnded: () => ended,
          over() {
            work.isOver = true;
          },
        });
      if (!surround) return attempt();
      const unfinished = await kept.of(request.device);
      const recipient = unfinished ? (unfinished.recipient ?? self) : newRecipient;
      return surround(request, recipient, signal, attempt);
    });
  }

  /** Shows how far the rides of a stopped sync are, and tells whether nothing of it is left. */
  function showSince(checkpoint: DeviceSyncCheckpoint, counts: Counts): boolean {
    const { device } = checkpoint;
    const { target, job, deviceJobs } = state();
    const isTarget = target !== undefined && sameDevice(device, target);
    const before = isTarget ? job : (deviceJobs?.[device.id] ?? IDLE_JOB);
    const end = endOf(before, checkpoint, counts);
    const now = end ?? { ...before, ...counts };
    if (isTarget) show({ job: now, ...(end && { error: undefined }) });
    else if (deviceJobs) show({ deviceJobs: { ...deviceJobs, [device.id]: now } });
    return end !== undefined;
  }

  /** Rides go on without the devices: those of syncs that had to stop may all arrive later. */
  function countOn(): void {
    if (ended) return;
    const stopped = kept.unfinished.map((checkpoint) => ({
      checkpoint,
      count: openCounts(checkpoint, owner),
    }));
    const recount = () => {
      const over = stopped.filter(({ checkpoint, count }) => showSince(checkpoint, count()));
      if (over.length === 0) return;
      void exclusively(async (work) => {
        work.isOver = true;
        for (const { checkpoint } of over) {
          await kept.letGo(checkpoint.device).catch(() => undefined);
        }
      });
    };
    stopCounting = outbox.rides.subscribe(recount);
    recount();
  }

  return {
    start,
    /** Shows what was left unfinished; `others` were put aside for it. */
    restore(
      checkpoint: DeviceSyncCheckpoint | null,
      others: readonly DeviceSyncCheckpoint[] = [],
    ): void {
      kept.restore(checkpoint, others);
      if (checkpoint) {
        show({ target: checkpoint.device, job: { ...IDLE_JOB, phase: 'paused' } });
      }
      countOn();
    },
    /** For whom new syncs are. */
    setRecipient(recipient: SyncRecipient | undefined): void {
      selected = recipient ?? self;
      leaveOthers();
    },
    /** Whether workouts can be sent now: nobody else's sync is unfinished. */
    isFree: (): boolean => kept.held === null || (kept.held.recipient ?? self).id === selected.id,
    async pause(): Promise<void> {
      const work = current;
      if (!work) return;
      work.controller.abort();
      const { job } = state();
      if (deviceSyncBusy(job.phase)) show({ job: { ...job, phase: 'paused' } });
      await work.done;
    },
    /** Refused while files lie on this phone that the server hasn't got, and during a sync. */
    async forget(device: NearbyDevice, remove: () => Promise<void>): Promise<boolean> {
      await makeRoom(true);
      if (current || ended) return false;
      let isForgotten = false;
      await exclusively(async () => {
        const checkpoint = await kept.of(device);
        if (ended || (checkpoint && hasUnsentFiles(checkpoint, owner))) return;
        await kept.letGo(device);
        await deviceTexts.remove(faultsKey(host, device));
        if (ended) return;
        await remove();
        isForgotten = !ended;
      });
      return isForgotten;
    },
    end(): void {
      ended = true;
      stopCounting();
      current?.controller.abort();
    },
  };
}
