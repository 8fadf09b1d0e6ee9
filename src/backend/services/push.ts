import { SERVER_URL } from '#/backend/config';
import { sendHttp } from '#/backend/http/client';
import { invalidateReadResources } from '#/backend/http/readCache';
import { getStoredAuthToken } from '#/backend/session/authSession';
import { registerSignOutStep } from '#/backend/session/signOutSteps';
import { subscribeAppActive } from '#/platform/appState';
import { monotonicNow, platformName } from '#/platform/device';
import { asyncStore } from '#/platform/kv';
import { subscribeNetwork } from '#/platform/network';
import { removeNotifications, subscribeNotificationPresses } from '#/platform/notifications';
import {
  deletePushToken,
  getPushToken,
  subscribeMessages,
  subscribePushToken,
} from '#/platform/pushMessages';
import { sleep } from '#/platform/sleep';
import { hideFromLogs } from './logText';
import {
  displayRemoteMessageNotification,
  ensurePushNotificationChannel,
  FORMER_TOKEN_KEY,
} from './pushDisplay';
import { logPushFailure } from './pushLog';
import {
  flushPendingPushNavigation,
  forgetPendingPushNavigation,
  handlePushNotificationOpen,
  type PushNavigator,
  registerPushNavigator,
} from './pushNavigation';
import {
  askPushPermission,
  cancelPermissionWait,
  ensureNotificationPermission,
  getPushPermissionState,
  openPushNotificationSettings,
  type PushPermissionState,
} from './pushPermission';

export {
  displayRemoteMessageNotification,
  ensurePushNotificationChannel,
  PUSH_CHANNEL_ID,
} from './pushDisplay';
export {
  consumePendingPushNavigation,
  flushPendingPushNavigation,
  handleLocalNotificationBackgroundEvent,
  handlePushNotificationOpen,
  type PushNavigator,
} from './pushNavigation';
export {
  getPushPermissionState,
  openPushNotificationSettings,
  type PushPermissionState,
} from './pushPermission';

const TOKEN_ATTEMPTS = 4;
const RETRY_BASE_MS = 1500;
const RETRY_CAP_MS = 12_000;
const STARTUP_DELAY_MS = 1500;
const RECOVERY_DELAY_MS = 2500;
const RECOVERY_SPACING_MS = 90_000;
const REGISTRATION_TIMEOUT_MS = 15_000;

/** The messaging service's token for this phone, as far as it is known. */
let pushToken: string | null = null;
/** The last try to get a token failed. */
let tokenFailed = false;
/** The server has not taken the token that is known. */
let registrationFailed = false;
let starting: Promise<string | null> | null = null;
let lastRecovery = Number.NEGATIVE_INFINITY;
let recoveryTimer: ReturnType<typeof setTimeout> | undefined;
let stopRecovery: (() => void) | null = null;

const PASSING_FAILURE = /SERVICE_NOT_AVAILABLE|MESSAGING\/UNKNOWN|NETWORK|TIMEOUT|UNAVAILABLE/i;

async function readTokenPatiently(): Promise<string> {
  let failure: unknown;
  for (let attempt = 1; attempt <= TOKEN_ATTEMPTS; attempt += 1) {
    try {
      const token = await getPushToken();
      if (token) return token;
      failure = new Error('FCM getToken returned empty');
    } catch (error) {
      failure = error;
      if (!PASSING_FAILURE.test(String(error))) break;
      if (attempt < TOKEN_ATTEMPTS) {
        await sleep(Math.min(RETRY_BASE_MS * 2 ** (attempt - 1), RETRY_CAP_MS));
      }
    }
  }
  throw failure;
}

function rememberToken(token: string): void {
  hideFromLogs('push token', token);
  pushToken = token;
  tokenFailed = false;
}

/** Whether that token is still there; unknown until the phone's note was read. */
let hasFormerToken: boolean | undefined;
let deleting: Promise<boolean> | undefined;

/** Deletes the token of a user who has signed out; the answer is whether there was one. */
function deleteFormerToken(): Promise<boolean> {
  const remove = async () => {
    hasFormerToken ??= (await asyncStore.get(FORMER_TOKEN_KEY)) !== null;
    if (!hasFormerToken) return false;
    await deletePushToken();
    hasFormerToken = false;
    await asyncStore.remove(FORMER_TOKEN_KEY).catch(() => undefined);
    return true;
  };
  deleting ??= remove().finally(() => {
    deleting = undefined;
  });
  return deleting;
}

interface PushStartOptions {
  /** Tries the token several times. */
  eager?: boolean;
  /** Leaves the phone to the first screen for a moment. */
  startupDelay?: boolean;
}

/** Gets this phone ready for messages and tells the server where to send them. Never fails. */
export function initPushMessaging({
  eager = true,
  startupDelay = false,
}: PushStartOptions = {}): Promise<string | null> {
  if (platformName !== 'android') return Promise.resolve(null);
  starting ??= start(eager, startupDelay).finally(() => {
    starting = null;
  });
  return starting;
}

async function start(eager: boolean, startupDelay: boolean): Promise<string | null> {
  try {
    await ensurePushNotificationChannel();
    await ensureNotificationPermission();
    if (startupDelay) await sleep(STARTUP_DELAY_MS);
    const token = eager ? await readTokenPatiently() : await getPushToken();
    if (token) {
      rememberToken(token);
      await registerDeviceTokenWithApi(token);
      return token;
    }
  } catch (error) {
    logPushFailure('initPushMessaging failed', error);
  }
  tokenFailed = true;
  return null;
}

/** Tells the server that the signed-in user has this phone; without a session nothing is sent. */
export async function registerDeviceTokenWithApi(token: string): Promise<void> {
  try {
    // To that one the server would go on sending what is for the former user.
    const isDeleted = await deleteFormerToken();
    const session = await getStoredAuthToken();
    const ownToken = isDeleted && session ? await getPushToken() : token;
    registrationFailed = false;
    if (!session || !ownToken) return;
    rememberToken(ownToken);
    await sendHttp({
      method: 'POST',
      url: `${SERVER_URL}/device-tokens`,
      headers: { Authorization: `Bearer ${session}` },
      json: { token: ownToken, platform: platformName === 'ios' ? 'ios' : 'android' },
      timeout: REGISTRATION_TIMEOUT_MS,
    });
  } catch (error) {
    registrationFailed = true;
    logPushFailure('registerDeviceTokenWithApi failed', error);
  }
}

/** After sign-in: the server must know whose phone this is now. */
export async function syncPushTokenAfterAuth(): Promise<void> {
  if (!(await getStoredAuthToken())) return;
  if (platformName !== 'ios') return void (await initPushMessaging());
  // There the token came before anyone was signed in, and no start reads it again.
  const token = await getPushToken().catch(() => null);
  if (token) await registerDeviceTokenWithApi(token);
}

export const listenForFcmTokenRefresh = (listener: (token: string) => void): (() => void) =>
  subscribePushToken((token) => {
    rememberToken(token);
    void registerDeviceTokenWithApi(token);
    listener(token);
  });

const needsRecovery = (): boolean => (pushToken ? registrationFailed : tokenFailed);

function scheduleRecovery(delay = RECOVERY_DELAY_MS): void {
  if (!needsRecovery()) return;
  clearTimeout(recoveryTimer);
  recoveryTimer = setTimeout(() => void recover(), delay);
}

async function recover(): Promise<void> {
  if (!needsRecovery()) return;
  const early = lastRecovery + RECOVERY_SPACING_MS - monotonicNow();
  if (early > 0) return scheduleRecovery(early);
  lastRecovery = monotonicNow();
  if (pushToken) await registerDeviceTokenWithApi(pushToken);
  else if (await getStoredAuthToken()) await initPushMessaging({ eager: false });
  else await leaveToken();
}

/** Tries again what failed when the app or the network comes back; the answer stops it. */
export function startPushMessagingResilience(): () => void {
  if (stopRecovery) return stopRecovery;
  const stops = [
    subscribeAppActive((active) => active && scheduleRecovery()),
    subscribeNetwork(({ connected }) => connected && scheduleRecovery()),
  ];
  stopRecovery = () => {
    for (const stop of stops) stop();
    clearTimeout(recoveryTimer);
    stopRecovery = null;
  };
  return stopRecovery;
}

export async function resetPushMessagingSession(): Promise<void> {
  cancelPermissionWait();
  clearTimeout(recoveryTimer);
  pushToken = null;
  tokenFailed = false;
  registrationFailed = false;
  lastRecovery = Number.NEGATIVE_INFINITY;
  hasFormerToken = true;
  await asyncStore.set(FORMER_TOKEN_KEY, '1').catch(() => undefined);
  // Without a line it takes longer than anybody should wait.
  void leaveToken();
  await forgetPendingPushNavigation();
  // What they say was for this user alone.
  await removeNotifications();
}

async function leaveToken(): Promise<void> {
  tokenFailed = await deleteFormerToken().then(
    () => false,
    () => true,
  );
}

registerSignOutStep('push', resetPushMessagingSession);

/** Shows messages that arrive in front and opens what the user presses, until it is stopped. */
export function setupPushNotificationHandlers(navigator: PushNavigator): () => void {
  const stops = [
    registerPushNavigator(navigator),
    subscribeMessages((message) => {
      // The list of notifications has grown by this one.
      invalidateReadResources(true, (key) => key.includes('/notification'));
      displayRemoteMessageNotification(message).catch((error) =>
        logPushFailure('foreground display failed', error),
      );
    }),
    subscribeNotificationPresses((press) => void handlePushNotificationOpen(press, navigator)),
    subscribeAppActive((active) => active && void flushPendingPushNavigation(navigator)),
  ];
  return () => {
    for (const stop of stops) stop();
  };
}

/** Does what the present state allows to switch notifications on; gives the state after it. */
export async function enablePushNotifications(): Promise<PushPermissionState> {
  const before = await getPushPermissionState();
  if (before === 'unsupported') return before;
  if (before === 'settings' || before === 'channel') await openPushNotificationSettings(before);
  if (before === 'request') await askPushPermission();
  const state = await getPushPermissionState();
  if (state === 'granted') void initPushMessaging();
  return state;
}
