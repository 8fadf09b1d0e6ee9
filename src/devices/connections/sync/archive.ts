import { validateFitInTurns } from '#/devices/protocols/fit/validateFit';
import { files } from '#/platform/files';
import { textHex } from '#/platform/hash';

/** Where the phone keeps an activity: by its athlete, its device and its number there. */
export function deviceWorkoutPath(
  athleteId: number,
  deviceKey: string,
  fileNumber: number,
): string {
  if (!Number.isSafeInteger(fileNumber) || fileNumber < 0) throw new Error('DEVICE_STORAGE');
  const folder = `device-workouts/${Number(athleteId)}/ble-${textHex(deviceKey)}`;
  return `${files.documents}/${folder}/${fileNumber}.fit`;
}

/** Files that were found whole, with their sizes. Each check serves one upload. */
const checked = new Map<string, number>();

/** The length of a whole file that the phone keeps; null when it has to be fetched anew. */
export async function archivedDeviceWorkoutSize(
  path: string,
  expected?: number,
): Promise<number | null> {
  checked.delete(path);
  try {
    if (!(await files.exists(path))) return null;
    if (expected !== undefined && (await files.size(path)) !== expected) return null;
    const bytes = await files.readBytes(path);
    await validateFitInTurns(bytes);
    checked.set(path, bytes.length);
    return bytes.length;
  } catch {
    return null;
  }
}

export async function hasDeviceWorkout(path: string, expected?: number): Promise<boolean> {
  if (expected !== undefined && checked.get(path) === expected) {
    checked.delete(path);
    return (await files.size(path).catch(() => null)) === expected;
  }
  return (await archivedDeviceWorkoutSize(path, expected)) !== null;
}

/** Keeps an activity. The file appears whole or not at all. */
export async function saveDeviceWorkout(path: string, bytes: Uint8Array): Promise<void> {
  await validateFitInTurns(bytes);
  if ((await archivedDeviceWorkoutSize(path, bytes.length)) === null) {
    const partial = `${path}.partial`;
    await files.makeDirectory(path.slice(0, path.lastIndexOf('/')));
    await files.writeBytes(partial, bytes);
    await files.move(partial, path);
  }
  checked.set(path, bytes.length);
}
