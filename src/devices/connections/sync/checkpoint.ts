import type { Id } from '#/backend/types';
import type { DeviceWorkoutItem } from '#/devices/protocols/deviceWorkout';
import { validGarminWorkout } from '#/devices/protocols/garmin/workoutItem';
import { parseJson } from '#/platform/parseJson';
import type { DeviceSyncJob, NearbyDevice, SyncRecipient } from '#/shell/chrome/deviceConnections';

/** A device's sync under way. It outlives the app. Files are named by their timestamps. */
export interface DeviceSyncCheckpoint {
  version?: 1;
  device: NearbyDevice;
  items: DeviceWorkoutItem[];
  /** Those that the device needn't be asked for any more, for the phone's own background sync. */
  processed: number[];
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
  const { version, device, items, processed, recipient } = stored;
  if (kind === 'garmin' && version !== 1) return false;
  if (device?.kind !== kind || typeof device.id !== 'string') return false;
  if (!Array.isArray(items) || items.length > MOST_ITEMS || !Array.isArray(processed)) return false;
  if (!items.every(kind === 'garmin' ? validGarminWorkout : validBikeFile)) return false;
  const files = new Set(items.map(({ timestamp }) => timestamp));
  if (files.size < items.length || !validRecipient(recipient)) return false;
  return processed.every((timestamp) => files.has(timestamp));
}

export function parseCheckpoint(
  text: string | null,
  kind: 'garmin' | 'igp',
): DeviceSyncCheckpoint | null {
  const value = parseJson(text);
  return validCheckpoint(value, kind) ? value : null;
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
      // It has grown since, as does one that is still recorded.
      there.size = Math.max(there.size, item.size);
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
