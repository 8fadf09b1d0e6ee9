import { createQueue } from '#/backend/storage/queue';
import { twoDigits } from '#/locale/digits';
import { t } from '#/locale/translate';
import { isAppActive } from '#/platform/appState';
import { isBluetoothAllowed } from '#/platform/bluetooth';
import { androidApiLevel, platformName } from '#/platform/device';
import {
  canFollow,
  stopForegroundService as endService,
  type ForegroundServiceType,
  leaveForegroundService as leaveService,
  showForegroundService,
} from '#/platform/foregroundService';
import { locationAccess } from '#/platform/locationAccess';

/** Moves on with every start and stop: what was asked for before them is no longer wanted. */
let generation = 0;
let active = false;
let shownSeconds = -1;
let serviceTypes: ForegroundServiceType[] = [];
/** Some of the service couldn't begin yet. */
let lacking = false;
let completing = false;
const inTurn = createQueue();

async function display(seconds: number): Promise<boolean> {
  const time = `${twoDigits(seconds / 60)}:${twoDigits(seconds % 60)}`;
  const notification = {
    title: t('native.n638e24171db2'),
    body: t('native.n9e7945672822', { p0: time }),
  };
  const { kept, whole } = await showForegroundService(notification, serviceTypes);
  lacking = !whole;
  return kept;
}

/** Before Android 12 nobody is asked. */
const mayUseSensors = async (): Promise<boolean> => androidApiLevel < 31 || isBluetoothAllowed();

/** Whether any service may begin for a ride. Without one it stands still as soon as the phone is locked. */
export const mayKeepGoing = async (): Promise<boolean> =>
  platformName !== 'android' || (await canFollow()) || mayUseSensors();

/** What the service may be, the best first. */
async function demandTypes(type: ForegroundServiceType): Promise<ForegroundServiceType[]> {
  const withSensors = await mayUseSensors();
  if (type === 'connectedDevice') {
    if (withSensors) return [type];
    throw new Error('Bluetooth permission is required for sensor recording.');
  }
  const access = await locationAccess().catch(() => 'refused');
  if (access !== 'precise' && access !== 'approximate') {
    throw new Error('Location permission is required to keep recording in the background.');
  }
  return withSensors ? [type, 'connectedDevice'] : [type];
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
  const types = await demandTypes(type);
  demandCurrent();
  serviceTypes = types;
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

/**
 * Location may be switched on from above the app, which isn't told, and the phone be locked right after. To be
 * called every second.
 */
export async function completeForegroundService(elapsedSeconds: number): Promise<void> {
  if (!lacking || completing || !isAppActive()) return;
  completing = true;
  if (await canFollow().catch(() => false)) await updateForegroundNotification(elapsedSeconds);
  completing = false;
}

async function end(service: () => Promise<void>): Promise<void> {
  if (platformName !== 'android') return;
  active = false;
  generation += 1;
  await inTurn(service).catch(() => undefined);
}

export const stopForegroundService = (): Promise<void> => end(endService);

/** After a recording: the phone stays awake until it is on its way to the server. */
export const leaveForegroundService = (): Promise<void> =>
  end(() =>
    leaveService({ title: t('recordSummary.recorded'), body: t('recordSummary.onItsWay') }),
  );
