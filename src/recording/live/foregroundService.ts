import { createQueue } from '#/backend/storage/queue';
import { twoDigits } from '#/locale/digits';
import { t } from '#/locale/translate';
import { isBluetoothAllowed } from '#/platform/bluetooth';
import { androidApiLevel, platformName } from '#/platform/device';
import {
  stopForegroundService as endService,
  type ForegroundServiceType,
  showForegroundService,
} from '#/platform/foregroundService';
import { locationAccess } from '#/platform/locationAccess';

/** Moves on with every start and stop: what was asked for before them is no longer wanted. */
let generation = 0;
let active = false;
let shownSeconds = -1;
let serviceType: ForegroundServiceType = 'location';
const inTurn = createQueue();

function display(seconds: number): Promise<boolean> {
  const time = `${twoDigits(seconds / 60)}:${twoDigits(seconds % 60)}`;
  const notification = {
    title: t('native.n638e24171db2'),
    body: t('native.n9e7945672822', { p0: time }),
  };
  return showForegroundService(notification, serviceType);
}

async function demandPermission(type: ForegroundServiceType): Promise<void> {
  if (type === 'connectedDevice') {
    // Before Android 12 nobody is asked.
    if (androidApiLevel < 31 || (await isBluetoothAllowed())) return;
    throw new Error('Bluetooth permission is required for sensor recording.');
  }
  const access = await locationAccess().catch(() => 'refused');
  if (access !== 'precise' && access !== 'approximate') {
    throw new Error('Location permission is required to keep recording in the background.');
  }
}

/**
 * Keeps Android from ending the app while it records, behind a notification that says how long it
 * has. False in a build that can't: the app then has to stay in front.
 */
export async function startForegroundService(
  elapsedSeconds = 0,
  type: ForegroundServiceType = 'location',
): Promise<boolean> {
  if (platformName !== 'android') return true;
  generation += 1;
  const started = generation;
  const demandCurrent = () => {
    if (generation !== started) throw new Error('Recording service start was cancelled');
  };
  serviceType = type;
  await demandPermission(type);
  demandCurrent();
  active = true;
  shownSeconds = elapsedSeconds;
  try {
    return await inTurn(async () => {
      demandCurrent();
      return display(elapsedSeconds);
    });
  } catch (failure) {
    if (generation === started) active = false;
    throw failure;
  }
}

export async function updateForegroundNotification(elapsedSeconds: number): Promise<void> {
  if (platformName !== 'android' || !active || elapsedSeconds === shownSeconds) return;
  shownSeconds = elapsedSeconds;
  const current = generation;
  await inTurn(async () => {
    if (active && generation === current) await display(elapsedSeconds);
  }).catch(() => undefined);
}

export async function stopForegroundService(): Promise<void> {
  if (platformName !== 'android') return;
  active = false;
  generation += 1;
  await inTurn(endService).catch(() => undefined);
}
