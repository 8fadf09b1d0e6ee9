import { DebugLogger } from '#/backend/services/logger';
import { viewOf } from '#/platform/viewOf';
import type { DeviceWorkoutItem } from '../deviceWorkout';
import { directoryItem, validGarminWorkout } from './workoutItem';

export const LARGEST_DIRECTORY = 1024 * 1024;
const ENTRY = 16;
const FIT_FILE = 128;
const ACTIVITY = 4;

/**
 * The activities in a watch's directory, newest first. One that can't be fetched, such as the empty
 * file of a ride that was started and discarded, must not keep the others away.
 */
export function parseGarminDirectory(directory: Uint8Array): DeviceWorkoutItem[] {
  if (directory.length > LARGEST_DIRECTORY || directory.length % ENTRY !== 0) {
    throw new Error('GARMIN_DIRECTORY');
  }
  const view = viewOf(directory);
  const items = new Map<number, DeviceWorkoutItem>();
  for (let at = 0; at < directory.length; at += ENTRY) {
    if (view.getUint8(at + 2) !== FIT_FILE || view.getUint8(at + 3) !== ACTIVITY) continue;
    const fileIndex = view.getUint16(at, true);
    const item = directoryItem({
      fileIndex,
      fileNumber: view.getUint16(at + 4, true),
      size: view.getUint32(at + 8, true),
      wireTime: view.getUint32(at + 12, true),
    });
    if (validGarminWorkout(item) && !items.has(fileIndex)) items.set(fileIndex, item);
    else leaveOut(item);
  }
  return [...items.values()].sort((a, b) => b.timestamp - a.timestamp);
}

/** Notes a file that is listed but can't be fetched. */
export const leaveOut = (item: DeviceWorkoutItem): void =>
  DebugLogger.localError('Garmin', 'Left out of the list', `${item.filename}, ${item.size} bytes`);
