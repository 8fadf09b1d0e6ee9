import { contentOf } from '#/backend/files/ownFiles';
import { fetchFile } from '#/backend/files/serverFiles';
import type { WorkoutRecord } from '#/backend/types';
import {
  clearGarminAccess,
  ensureSmartTreeAccess,
  hasUsbStorage,
  isFitnessDeviceConnected,
  knowsFitnessDevices,
  probeStorageLayout,
  writeWorkoutToDevice,
} from '#/devices/usb/usbBridge';
import { t } from '#/locale/translate';
import { toBase64 } from '#/platform/base64';
import { Toaster } from '#/shell/chrome/Toaster';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { structuredFitFile } from './workoutFile';

/** The opened folder of the plugged-in device, once it is sure that workouts can go there. */
async function workoutPlace(): Promise<string> {
  if (knowsFitnessDevices() && !(await isFitnessDeviceConnected())) {
    throw new Error(t('native.ndd1139a5430b'));
  }
  const folder = await ensureSmartTreeAccess();
  if (!folder) throw new Error(t('native.n580ece6c9ef7'));
  const { canWrite, writeFolderUri } = await probeStorageLayout(folder);
  if (!canWrite || !writeFolderUri) {
    // The next press lets the user choose, as the message says.
    await clearGarminAccess().catch(() => undefined);
    throw new Error(t('native.ne319994f8f3b'));
  }
  return folder;
}

/** Writes the workout's steps into the storage of a device that is plugged in by USB. */
export function useUsbSend(workout: WorkoutRecord | undefined) {
  const { write, busy } = useRequestGuard(workout?.id);
  const file = workout && structuredFitFile(workout);
  if (!file || !hasUsbStorage()) return undefined;
  const send = () =>
    write(async (answer) => {
      try {
        const folder = await workoutPlace();
        const content = toBase64(await contentOf(await fetchFile(file)));
        const { fileName } = await writeWorkoutToDevice(folder, file.name, content);
        const text2 = t('native.n2bf0901f4ca8', { p0: fileName });
        Toaster({ type: 'success', text1: t('native.n6606ce246753'), text2 });
      } catch (failure) {
        await reportFailure(failure, answer, {
          title: 'native.n28954419dfe6',
          fallback: t('native.n445aa1b62cf9'),
        });
      }
    });
  return { busy, onPress: () => void send() };
}
