import type { DeviceWorkoutItem } from '#/devices/protocols/deviceWorkout';
import { validateFitInTurns } from '#/devices/protocols/fit/validateFit';
import { LARGEST_ACTIVITY } from '#/devices/protocols/garmin/workoutItem';
import { cancelled } from '#/devices/protocols/wire/deviceRequest';
import { sleep } from '#/platform/sleep';
import {
  fileRides,
  followFile,
  openFileStages,
  type RideFile,
  rideId,
  sendFile,
} from '#/rides/fileRides';
import { isImported, KnownImports } from '#/rides/importRows';
import { outbox } from '#/rides/outbox';
import type { Ride } from '#/rides/ride';
import { whenSettled } from '#/rides/settled';
import type { DeviceSyncJob } from '#/shell/chrome/deviceConnections';
import type { DeviceSyncCheckpoint } from './checkpoint';
import { DeviceQueueFailure, deviceSyncFailure, failureAt, isFileFault } from './failures';
import type { FileFaults } from './fileFaults';

/** The device needn't wait longer for the server's list: a ride is looked for again before it is sent. */
const LIST_PATIENCE_MS = 1500;
const SMALLEST_ACTIVITY = 14;

const fileOf = (
  athleteId: number,
  { filename: name, size, startedAt }: DeviceWorkoutItem,
): RideFile => ({ athleteId, name, size, startedAt });

function countStages(stages: readonly (Ride['stage'] | undefined)[]) {
  const done = stages.filter((stage) => stage === 'saved').length;
  return {
    total: stages.length,
    received: stages.filter(Boolean).length,
    queued: done + stages.filter((stage) => stage === 'processing').length,
    done,
  };
}

/** Tells how far a device's files are, again and again; `prepareFileRides` comes before. */
export function openCounts({ items, recipient }: DeviceSyncCheckpoint, owner: number) {
  const athleteId = recipient?.id ?? owner;
  const stages = openFileStages(athleteId);
  const ids = items.map((item) => rideId(fileOf(athleteId, item)));
  return () => countStages(ids.map(stages.of));
}

export const countsOf = (checkpoint: DeviceSyncCheckpoint, owner: number) =>
  openCounts(checkpoint, owner)();

/** Whether files lie on this phone that the server hasn't got. */
export function hasUnsentFiles(checkpoint: DeviceSyncCheckpoint, owner: number): boolean {
  const { received, queued } = countsOf(checkpoint, owner);
  return received > queued;
}

/** Whether it can go on without the device: some file is on the phone or at the server already. */
export function hasWorkLeftHere(checkpoint: DeviceSyncCheckpoint, owner: number): boolean {
  const { received, done } = countsOf(checkpoint, owner);
  return received > done;
}

const codeOf = ({ problem, status }: Ride): string => {
  if (problem === 'unprocessed') return 'DEVICE_PROCESSING_FAILED';
  if (status !== undefined) return `DEVICE_HTTP_${status}`;
  return problem === 'refused' ? 'DEVICE_UPLOAD_RECEIPT' : 'DEVICE_NETWORK';
};

interface ActivitiesParts {
  checkpoint: DeviceSyncCheckpoint;
  athleteId: number;
  faults: FileFaults;
  active(): boolean;
  signal: AbortSignal;
  receive(item: DeviceWorkoutItem): Promise<Uint8Array>;
  /** Stores the checkpoint. */
  save(text: string): Promise<void>;
  progress(patch: Pick<DeviceSyncJob, 'phase' | 'total' | 'received' | 'queued' | 'done'>): void;
}

export interface ActivitiesOutcome {
  /** Something can be gone on with. */
  isLeft: boolean;
  /** The server still works on some. */
  waiting: boolean;
  /** Why files couldn't be saved for their own sake. */
  refusals: string[];
  failure: DeviceQueueFailure | undefined;
}

/**
 * Brings the files of a device onto the phone, from where they reach the server by themselves, and
 * follows them there. What goes wrong with one doesn't hold up the others.
 */
export async function bringActivities({
  checkpoint,
  athleteId,
  faults,
  active,
  signal,
  receive,
  save,
  progress,
}: ActivitiesParts): Promise<ActivitiesOutcome> {
  const { items } = checkpoint;
  const stages = openFileStages(athleteId);
  const idOf = (item: DeviceWorkoutItem) => rideId(fileOf(athleteId, item));
  /** Looked at again and again, for all files of a device. */
  const ids = new Map(items.map((item) => [item, idOf(item)]));
  const stageOf = (item: DeviceWorkoutItem) => stages.of(ids.get(item) ?? '');
  const store = () => {
    checkpoint.processed = items.filter(stageOf).map(({ timestamp }) => timestamp);
    return save(JSON.stringify(checkpoint)).catch((error) => {
      throw new DeviceQueueFailure(error, 'archive');
    });
  };
  let failure: DeviceQueueFailure | undefined;
  let phase: 'receiving' | undefined = 'receiving';

  function tell(): void {
    const counts = countStages(items.map(stageOf));
    const isSent = counts.queued >= counts.received;
    if (active()) progress({ phase: phase ?? (isSent ? 'processing' : 'uploading'), ...counts });
  }

  /** Most files of a device have been workouts for long, and some came by another road. */
  async function readKnown(): Promise<void> {
    const known = new KnownImports(await outbox.importsFor(athleteId));
    if (!active()) return;
    const finished: string[] = [];
    for (const item of items) {
      const row = stageOf(item) ? undefined : known.find(item);
      if (row && isImported(row)) finished.push(ids.get(item) ?? '');
      else if (row) followFile(fileOf(athleteId, item), row);
    }
    stages.finish(finished);
    tell();
  }

  /** Whether it needn't be fetched. */
  function isHere(item: DeviceWorkoutItem): boolean {
    const stage = stageOf(item);
    // Its content may have gone before the server refused it.
    return stage !== undefined && (stage !== 'refused' || fileRides.read(idOf(item)) !== null);
  }

  async function take(item: DeviceWorkoutItem): Promise<void> {
    const bytes = await receive(item);
    if (!active()) throw cancelled();
    if (bytes.length < SMALLEST_ACTIVITY || bytes.length > LARGEST_ACTIVITY) {
      // Called so for every family.
      throw new Error('IGP_FILE_SIZE');
    }
    await validateFitInTurns(bytes);
    item.size = bytes.length;
    ids.set(item, idOf(item));
    await sendFile(fileOf(athleteId, item), bytes, true).catch((error) => {
      throw new DeviceQueueFailure(error, 'archive');
    });
  }

  /** False when the device or the phone has failed: then there is no use in going on. */
  async function receiveAll(): Promise<boolean> {
    for (const item of [...items]) {
      if (!active()) throw cancelled();
      if (isHere(item) || faults.isAside(item)) continue;
      try {
        await take(item);
        faults.forgive(item);
      } catch (error) {
        if (!active()) throw error;
        const reason = failureAt(error, 'receive');
        failure ??= reason;
        if (isFileFault(reason)) {
          faults.note(item, deviceSyncFailure(reason.cause, reason.stage).code);
          continue;
        }
        // It comes last in the next sync, so that it doesn't hold up the others again.
        items.splice(items.indexOf(item), 1);
        items.push(item);
        return false;
      }
    }
    return true;
  }

  // As at nearly every opening of the app: there is nothing to ask the server for, nor to store.
  if (active() && items.every((item) => stageOf(item) === 'saved')) {
    phase = undefined;
    tell();
    return { isLeft: false, waiting: false, refusals: [], failure };
  }

  const stop = outbox.rides.subscribe(tell);
  try {
    tell();
    await Promise.race([readKnown().catch(() => undefined), sleep(LIST_PATIENCE_MS)]);
    await store();
    const isWhole = await receiveAll();
    phase = undefined;
    tell();
    await store();
    // Nobody is to wait for the server only to hear that the device has gone.
    if (isWhole) await whenSettled([...ids.values()], signal);
  } finally {
    stop();
  }
  if (!active()) throw cancelled();
  const rides = [...ids.values()].flatMap((id) => outbox.rides.get().get(id) ?? []);
  const stuck = rides.find(({ stage, problem }) => stage === 'waiting' && problem);
  if (stuck) failure ??= new DeviceQueueFailure(new Error(codeOf(stuck)), 'processing');
  const isOver = (item: DeviceWorkoutItem) =>
    ['saved', 'refused'].includes(stageOf(item) ?? '') || faults.isPaused(item);
  return {
    isLeft: !items.every(isOver),
    waiting: rides.some(({ stage }) => stage === 'processing'),
    refusals: [
      ...rides.filter(({ stage }) => stage === 'refused').map(codeOf),
      ...items.flatMap((item) => (stageOf(item) ? [] : (faults.codeOf(item) ?? []))),
    ],
    failure,
  };
}
