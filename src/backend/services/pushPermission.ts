import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { isAppActive, subscribeAppActive } from '#/platform/appState';
import { androidApiLevel, platformName } from '#/platform/device';
import { asyncStore } from '#/platform/kv';
import { openAppSettings } from '#/platform/links';
import {
  askNotificationPermission,
  isChannelBlocked,
  notificationAuthorisation,
  openNotificationSettings,
  wasNotificationRefused,
} from '#/platform/notificationPermission';
import { sleep } from '#/platform/sleep';
import { PUSH_CHANNEL_ID } from './pushDisplay';
import { logPushFailure } from './pushLog';

/**
 * What stands between the user and notifications: nothing ("granted"), a question that can still
 * be asked ("request"), the app's page in the system settings, or that of its channel.
 */
export type PushPermissionState = 'unsupported' | 'request' | 'settings' | 'channel' | 'granted';

/** "1" once the user chose never to be asked again. */
const BLOCKED_KEY = 'xelto_push_permission_blocked';
/** "1" once the user put the question off. */
const LATER_KEY = 'xelto_push_permission_later';
/** The first Android release on which an app has to ask. */
const ASKING_API_LEVEL = 33;
/** Behind the question Android draws nothing new: what is coming up has to stand before it. */
const FIRST_SCREEN_MS = 1500;

export async function getPushPermissionState(): Promise<PushPermissionState> {
  if (platformName === 'web') return 'unsupported';
  const authorisation = await notificationAuthorisation();
  if (authorisation === 'granted') {
    return (await isChannelBlocked(PUSH_CHANNEL_ID)) ? 'channel' : 'granted';
  }
  if (platformName === 'ios') return authorisation === 'unasked' ? 'request' : 'settings';
  if (androidApiLevel < ASKING_API_LEVEL) return 'settings';
  return (await asyncStore.get(BLOCKED_KEY)) === '1' ? 'settings' : 'request';
}

export async function openPushNotificationSettings(state: PushPermissionState): Promise<void> {
  await openNotificationSettings(state === 'channel' ? PUSH_CHANNEL_ID : undefined).catch(
    openAppSettings,
  );
}

/** The user has been asked since the app was started. */
let asked = false;

/** Has the system ask, and remembers whether there is any use in asking again. */
export async function askPushPermission(): Promise<void> {
  const answer = await askNotificationPermission();
  asked = true;
  await asyncStore.set(BLOCKED_KEY, answer === 'never_ask_again' ? '1' : '0');
}

let stopWaiting: (() => void) | null = null;

export function cancelPermissionWait(): void {
  stopWaiting?.();
  stopWaiting = null;
}

function askOnceActive(): void {
  stopWaiting ??= subscribeAppActive((active) => {
    if (!active) return;
    cancelPermissionWait();
    void ensureNotificationPermission();
  });
}

let asking: Promise<void> | null = null;

/**
 * Asks for the permission once the first screen stands, or as soon as the app is in front to ask. Never
 * twice between two starts, and never again after "Later": there is a sheet that offers it.
 */
export function ensureNotificationPermission(): Promise<void> {
  if (platformName !== 'android' || androidApiLevel < ASKING_API_LEVEL) return Promise.resolve();
  asking ??= askUnlessGranted().finally(() => {
    asking = null;
  });
  return asking;
}

/** A second refusal is final on Android: only who has agreed to the reason is asked once more. */
async function agreesToQuestion(): Promise<boolean> {
  if ((await asyncStore.get(LATER_KEY)) === '1') return false;
  const agreed = await new Promise<boolean>((answer) =>
    systemAlert(t('native.na363796d4bcc'), t('native.n49ebba8d6c35'), [
      { text: t('native.nbae3fdab589d'), cancel: true, onPress: () => answer(false) },
      { text: t('native.nc9502f1bfa92'), onPress: () => answer(true) },
    ]),
  );
  if (agreed) return true;
  asked = true;
  await asyncStore.set(LATER_KEY, '1');
  return false;
}

async function askUnlessGranted(): Promise<void> {
  try {
    if (asked || (await notificationAuthorisation()) === 'granted') return;
    if (isAppActive()) await sleep(FIRST_SCREEN_MS);
    if (!isAppActive()) return askOnceActive();
    if ((await wasNotificationRefused()) && !(await agreesToQuestion())) return;
    await askPushPermission();
  } catch (error) {
    if (String(error).includes('not attached to an Activity')) askOnceActive();
    else logPushFailure('ensureNotificationPermission failed (continuing)', error);
  }
}
