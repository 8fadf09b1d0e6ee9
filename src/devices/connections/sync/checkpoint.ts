import type { Id, SyncedFitFile } from '#/backend/types';
import type { DeviceWorkoutItem } from '#/devices/protocols/deviceWorkout';
import { validGarminWorkout } from '#/devices/protocols/garmin/workoutItem';
import { parseJson } from '#/platform/parseJson';
import { hasSize, importName } from '#/rides/importRows';
import type { DeviceSyncJob, NearbyDevice, SyncRecipient } from '#/shell/chrome/deviceConnections';

/** What is kept of the server's row for a file. */
export type SyncReceipt = Pick<
  SyncedFitFile,
  'id' | 'filename' | 'file_size' | 'status' | 'workout_id'
>;

export const receiptOfRow = (row: SyncedFitFile): SyncReceipt => ({
  id: row.id,
  filename: importName(row),
  file_size: row.file_size,
  status: row.status,
  workout_id: row.workout_id,
});

/** A device's sync under way. It outlives the app. Files are named by their timestamps. */
export interface DeviceSyncCheckpoint {
  version?: 1;
  device: NearbyDevice;
  items: DeviceWorkoutItem[];
  /** Those that became workouts. */
  processed: number[];
  /** Those that are on the phone or past it. */
  received?: number[];
  /** Those that the server has. */
  receipts?: { timestamp: number; row: SyncReceipt }[];
  recipient?: SyncRecipient;
  /** Of computers that are asked whether they take workouts: they haven't got them yet. */
  plansPending?: boolean;
  /** Workouts to be sent now, in place of the week's. */
  workoutIds?: Id[];
}

const validBikeFile = (item: unknown): item is DeviceWorkoutItem => {
  const { timestamp, size, filename } = (item ?? {}) as Partial<DeviceWorkoutItem>;
  const isCount = (value: unknown) => Number.isInteger(value) && Number(value) > 0;
  return isCount(timestamp) && isCount(size) && typeof filename === 'string';
};

const MOST_ITEMS = 0xffff;
const LONGEST_NAME = 200;

function validRecipient(recipient: unknown): boolean {
  if (recipient === undefined) return true;
  const { id, name } = (recipient ?? {}) as Partial<SyncRecipient>;
  const known = Number.isInteger(id) && Number(id) > 0;
  return known && typeof name === 'string' && name.length <= LONGEST_NAME;
}

/** Whether a stored checkpoint can be gone on with. */
export function validCheckpoint(
  value: unknown,
  kind: 'garmin' | 'igp',
): value is DeviceSyncCheckpoint {
  const stored = (value ?? {}) as Partial<DeviceSyncCheckpoint>;
  const { version, device, items, processed, receipts = [], recipient } = stored;
  if (kind === 'garmin' && version !== 1) return false;
  if (device?.kind !== kind || typeof device.id !== 'string') return false;
  if (!Array.isArray(items) || items.length > MOST_ITEMS || !Array.isArray(processed)) return false;
  if (!items.every(kind === 'garmin' ? validGarminWorkout : validBikeFile)) return false;
  const files = new Map(items.map((item) => [item.timestamp, item]));
  if (files.size < items.length || !processed.every((timestamp) => files.has(timestamp))) {
    return false;
  }
  if (!validRecipient(recipient) || !Array.isArray(receipts)) return false;
  return receipts.every((receipt) => {
    const item = files.get(receipt?.timestamp);
    if (!item || !receipt.row) return false;
    const row = receipt.row as SyncedFitFile;
    return importName(row) === item.filename.toLowerCase() && hasSize(row, item.size);
  });
}

export function parseCheckpoint(
  text: string | null,
  kind: 'garmin' | 'igp',
): DeviceSyncCheckpoint | null {
  const value = parseJson(text);
  return validCheckpoint(value, kind) ? value : null;
}

/** Has a file dealt with once more: it has grown since, as does one that is still recorded. */
function renew(checkpoint: DeviceSyncCheckpoint, item: DeviceWorkoutItem, size: number): void {
  const isOther = (timestamp: number) => timestamp !== item.timestamp;
  item.size = size;
  checkpoint.processed = checkpoint.processed.filter(isOther);
  checkpoint.received = checkpoint.received?.filter(isOther);
  checkpoint.receipts = checkpoint.receipts?.filter(({ timestamp }) => isOther(timestamp));
}

/**
 * Adds what the device has recorded since. Newer watches number their files by their place in the
 * list, which is another one each time.
 */
export function addListed(
  checkpoint: DeviceSyncCheckpoint,
  listed: readonly DeviceWorkoutItem[],
): void {
  const { items } = checkpoint;
  const known = new Map(items.map((item) => [item.filename, item]));
  const taken = new Set(items.map(({ timestamp }) => timestamp));
  let free = 1;
  for (const item of listed) {
    const there = known.get(item.filename);
    if (there) {
      if (item.reference) there.reference = item.reference;
      if (item.size > there.size) renew(checkpoint, there, item.size);
      continue;
    }
    while (item.uuid && taken.has(free)) free += 1;
    const timestamp = item.uuid ? free : item.timestamp;
    // A ride that an older watch has ended since: it comes with the next list.
    if (taken.has(timestamp)) continue;
    taken.add(timestamp);
    items.push({ ...item, timestamp });
  }
}

export const IDLE_JOB: DeviceSyncJob = {
  phase: 'idle',
  total: 0,
  received: 0,
  queued: 0,
  done: 0,
  bytes: 0,
  size: 0,
};

/** How far a sync has come, as its checkpoint tells. */
export function countsOf({
  items,
  processed,
  received = [],
  receipts = [],
}: DeviceSyncCheckpoint): Pick<DeviceSyncJob, 'total' | 'received' | 'queued' | 'done'> {
  const queued = new Set([...processed, ...receipts.map(({ timestamp }) => timestamp)]);
  return {
    total: items.length,
    received: new Set([...queued, ...received]).size,
    queued: queued.size,
    done: processed.length,
  };
}

/** Whether files lie on this phone that the server hasn't got: they would be forgotten. */
export function hasUnsentFiles(checkpoint: DeviceSyncCheckpoint): boolean {
  const { received, queued } = countsOf(checkpoint);
  return received > queued;
}

/** Whether it can go on without the device: some file is on the phone or at the server already. */
export function hasWorkLeftHere(checkpoint: DeviceSyncCheckpoint): boolean {
  const { received, done } = countsOf(checkpoint);
  return received > done;
}
