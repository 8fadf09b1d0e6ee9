import type { SyncedFitFile } from '#/backend/types';
import type { DeviceWorkoutItem } from '#/devices/protocols/deviceWorkout';
import { LARGEST_ACTIVITY } from '#/devices/protocols/garmin/workoutItem';
import { cancelled } from '#/devices/protocols/wire/deviceRequest';
import { after } from '#/platform/after';
import { sleep } from '#/platform/sleep';
import { importName, isImported, KnownImports } from '#/rides/importRows';
import type { DeviceSyncJob, SyncStage } from '#/shell/chrome/deviceConnections';
import { createBell } from './bell';
import type { DeviceSyncCheckpoint } from './checkpoint';
import { DeviceQueueFailure, deviceSyncFailure, failureAt, isFileFault } from './failures';
import { FileFaults } from './fileFaults';
import { SyncLedger } from './ledger';

export interface QueueOptions {
  /** False once the job has stopped or has been replaced. */
  active(): boolean;
  signal: AbortSignal;
  /** Brings a file onto the phone and gives its size. */
  receive(item: DeviceWorkoutItem): Promise<number>;
  /** Uploads a file from there. */
  enqueue(item: DeviceWorkoutItem): Promise<SyncedFitFile>;
  /** The server's import list. */
  imports(): Promise<SyncedFitFile[]>;
  /** Stores the checkpoint. */
  save(text: string): Promise<void>;
  progress(patch: Pick<DeviceSyncJob, 'phase' | 'total' | 'received' | 'queued' | 'done'>): void;
  /** A file has become a workout. */
  ready(): void;
  faults?: FileFaults;
}

const SMALLEST_ACTIVITY = 14;
/** The device needn't wait for the server's list any longer; uploads do. */
const LIST_PATIENCE_MS = 1500;
/** Without the list, files that came by another road would be sent again. */
const LIST_READS = 3;
const SAVE_EVERY_MS = 500;
/** Between two looks at the imports: less and less often, until another file was sent. */
const PACES_MS = [2000, 5000, 10_000] as const;
const LOOKS_A_PACE = 5;
/** How long imports are followed once nothing else is left to do. */
const PATIENCE_MS = 300_000;

/**
 * Moves the files of a sync from the device to the server: while one is received, earlier ones are
 * uploaded and followed until they have become workouts. What goes wrong with one file doesn't hold
 * up the others; the first failure is told at the end.
 */
export async function executeDeviceWorkoutQueue(
  checkpoint: DeviceSyncCheckpoint,
  { active, signal, receive, enqueue, imports, save, progress, ready, ...options }: QueueOptions,
): Promise<{ waiting: boolean }> {
  const faults = options.faults ?? new FileFaults();
  const ledger = new SyncLedger(checkpoint, faults);
  const wasDone = ledger.items.every(ledger.isSettled);
  /** Rings when a file can be uploaded, and when a loop has ended. */
  const filesBell = createBell();
  const endBell = createBell();
  let receiving = true;
  let uploading = true;
  /** A loop ended before its time. */
  let broken = false;
  let failure: DeviceQueueFailure | null = null;
  let known: KnownImports | null = null;
  /** The looks since something was sent. */
  let looks = 0;
  const postponed = new Set<DeviceWorkoutItem>();

  const fail = (error: unknown, stage: SyncStage) => {
    if (active()) failure ??= failureAt(error, stage);
  };

  /** Whether the loop can go on with other files. */
  function failWith(item: DeviceWorkoutItem, error: unknown, stage: SyncStage): boolean {
    if (!active()) return false;
    const reason = failureAt(error, stage);
    fail(reason, stage);
    if (isFileFault(reason)) {
      faults.note(item, deviceSyncFailure(reason.cause, reason.stage).code);
      return true;
    }
    postponed.add(item);
    broken = true;
    return false;
  }

  let saving: Promise<unknown> = Promise.resolve();
  let stopTimer: (() => void) | undefined;
  function saveNow(): Promise<void> {
    stopTimer?.();
    stopTimer = undefined;
    const text = ledger.write();
    const saved = saving.then(() => save(text));
    saving = saved.catch(() => undefined);
    return saved;
  }

  function tell(): void {
    if (!active()) return;
    const phase = receiving ? 'receiving' : uploading ? 'uploading' : 'processing';
    progress({ phase, ...ledger.counts() });
  }

  function changed(): void {
    stopTimer ??= after(SAVE_EVERY_MS, () => {
      saveNow().catch((error) => fail(error, 'archive'));
    });
    tell();
  }

  async function readKnown(): Promise<void> {
    for (let left = LIST_READS; left > 0 && active(); left -= 1) {
      const rows = await imports().catch(() => null);
      if (rows) {
        known = new KnownImports(rows);
        return;
      }
      await sleep(PACES_MS[0]);
    }
  }

  async function receiveAll(): Promise<void> {
    for (const item of ledger.items) {
      if (!active()) return;
      if (!ledger.isUnsent(item)) continue;
      // A slow list comes while files are being received already.
      if (ledger.adopt(item, known)) {
        changed();
        continue;
      }
      try {
        const size = await receive(item);
        if (!active()) return;
        if (!Number.isInteger(size) || size < SMALLEST_ACTIVITY || size > LARGEST_ACTIVITY) {
          throw new Error('IGP_FILE_SIZE');
        }
        item.size = size;
        ledger.received.add(item.timestamp);
        uploadable.push(item);
        changed();
        filesBell.ring();
      } catch (error) {
        if (!failWith(item, error, 'receive')) return;
      }
    }
  }

  const uploadable: DeviceWorkoutItem[] = [];
  async function uploadAll(): Promise<void> {
    await knownRead;
    while (active()) {
      const item = uploadable.shift();
      if (!item) {
        if (!receiving) return;
        await filesBell.wait();
        continue;
      }
      if (!ledger.isUnsent(item)) continue;
      try {
        if (!ledger.adopt(item, known)) {
          const row = await enqueue(item);
          if (!active()) return;
          take(item, row);
          looks = 0;
        }
        changed();
      } catch (error) {
        if (!failWith(item, error, 'processing')) return;
      }
    }
  }

  /** Notes the news of an upload; whether there were any. */
  function take(item: DeviceWorkoutItem, row: SyncedFitFile): boolean {
    const isFailed = row.status === 'failed';
    ledger.note(item, row);
    if (isFailed) failWith(item, new Error('DEVICE_PROCESSING_FAILED'), 'processing');
    else if (isImported(row)) ready();
    return isFailed || isImported(row);
  }

  async function followImports(): Promise<void> {
    let followed = 0;
    while (active()) {
      const ended = !receiving && !uploading;
      const open = ledger.underWay();
      if (open.length > 0) {
        const rows = await imports().catch(() => null);
        if (!active() || (!rows && ended)) return;
        const byId = new Map(rows?.map((row) => [Number(row.id), row]));
        const news = open.filter(({ item, receipt }) => {
          const row = byId.get(Number(receipt.id));
          return row && importName(row) === receipt.filename && take(item, row);
        });
        if (news.length > 0) changed();
        looks += 1;
      }
      // Nobody is to wait for the server only to hear that the device has gone.
      const isEnough = broken || followed >= PATIENCE_MS || ledger.underWay().length === 0;
      if (ended && isEnough) return;
      const pace = PACES_MS[Math.min(Math.floor(looks / LOOKS_A_PACE), PACES_MS.length - 1)] ?? 0;
      if (ended) followed += pace;
      await endBell.wait(pace);
    }
  }

  const wake = () => {
    filesBell.ring();
    endBell.ring();
  };
  signal.addEventListener('abort', wake);
  const knownRead = Promise.race([readKnown(), stopped(signal)]);
  try {
    tell();
    await Promise.race([knownRead, createBell().wait(LIST_PATIENCE_MS)]);
    // Most files of a device have been workouts for long: they cost one look and one save together.
    for (const item of ledger.items) if (ledger.isUnsent(item)) ledger.adopt(item, known);
    await saveNow().catch((error) => {
      throw new DeviceQueueFailure(error, 'archive');
    });
    await Promise.all([
      receiveAll().finally(() => {
        receiving = false;
        tell();
        wake();
      }),
      uploadAll().finally(() => {
        uploading = false;
        tell();
        wake();
      }),
      followImports(),
    ]);
  } finally {
    signal.removeEventListener('abort', wake);
    for (const item of postponed) ledger.postpone(item);
    if (stopTimer || postponed.size > 0) {
      await saveNow().catch((error) => fail(error, 'archive'));
    }
  }
  if (!active()) throw cancelled();
  if (failure) throw failure;
  if (!ledger.items.every(ledger.isSettled)) return { waiting: true };
  if (wasDone) ready();
  return { waiting: false };
}

const stopped = (signal: AbortSignal): Promise<void> =>
  new Promise((resolve) => {
    if (signal.aborted) resolve();
    signal.addEventListener('abort', () => resolve(), { once: true });
  });
