import { cleanFileName } from '#/backend/files/fileNames';
import { type FormFile, UNKNOWN_TYPE } from '#/platform/localFile';
import type { DeviceFitFile, UsbStorage } from '#/platform/nativeModules';
import { usbStorage } from '#/platform/usbStorage';

export type { DeviceFitFile };

function storage(): UsbStorage {
  const found = usbStorage();
  if (!found) throw new Error('Garmin USB sync is only available on Android');
  return found;
}

/** The names come from a device that anybody may have filled. */
export const safeName = (name: string): string => cleanFileName(name, 'activity.fit');

/** Whether the user can open a folder of a plugged-in device here. */
export const hasUsbStorage = (): boolean => usbStorage() !== null;

/** Whether anybody can tell what is plugged in. */
export function knowsFitnessDevices(): boolean {
  const found = usbStorage();
  return Boolean(found?.isFitnessDeviceConnected ?? found?.isGarminConnected);
}

export async function isFitnessDeviceConnected(): Promise<boolean> {
  const found = usbStorage();
  const ask = found?.isFitnessDeviceConnected ?? found?.isGarminConnected;
  try {
    return Boolean(await ask?.call(found));
  } catch {
    return false;
  }
}

const WATCH_MS = 4000;

/** Tells now and from time to time whether a device is plugged in; the answer ends it. */
export function watchFitnessDevice(tell: (connected: boolean) => void): () => void {
  if (!knowsFitnessDevices()) return () => undefined;
  let watching = true;
  const look = async () => {
    const connected = await isFitnessDeviceConnected();
    if (watching) tell(connected);
  };
  void look();
  const timer = setInterval(look, WATCH_MS);
  return () => {
    watching = false;
    clearInterval(timer);
  };
}

/** The folder that the user has opened, or opens now; null when he opens none. */
export async function ensureSmartTreeAccess(
  hint: string | null = null,
  forcePick = false,
): Promise<string | null> {
  const usb = storage();
  if (forcePick) await usb.clearPersistedTreeUri().catch(() => undefined);
  const kept = forcePick ? null : await usb.getPersistedTreeUri();
  return kept || ((await usb.requestSmartActivitiesAccess(hint))?.treeUri ?? null);
}

export const listFitFiles = async (treeUri: string) => storage().listFitFiles(treeUri);

export async function copyFitFileToCache(fileUri: string, fileName: string): Promise<FormFile> {
  const { uri, name, blob } = await storage().copyFitFileToCache(fileUri, safeName(fileName));
  return { path: uri, name, type: UNKNOWN_TYPE, blob };
}

export const clearGarminAccess = async () => storage().clearPersistedTreeUri();

export const probeStorageLayout = async (treeUri: string) => storage().probeStorageLayout(treeUri);

export const writeWorkoutToDevice = async (treeUri: string, fileName: string, base64: string) =>
  storage().writeFitFileToDevice(treeUri, safeName(fileName), base64);

export const normalizeFitFilename = (name?: string | null): string =>
  (name ?? '').split(/[/\\]/).pop()?.trim().toLowerCase() ?? '';

/** What a file of the device and the server's record of it have in common. */
export function getFitFileFingerprint(file: { name?: string | null; size?: unknown }) {
  const normalizedFilename = normalizeFitFilename(file.name);
  const size = Number(file.size) || 0;
  return { normalizedFilename, size, key: `${normalizedFilename}|${size}` };
}
