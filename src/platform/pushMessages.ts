import {
  addNotificationReceivedListener,
  addPushTokenListener,
  getDevicePushTokenAsync,
  registerTaskAsync,
  setNotificationHandler,
  unregisterForNotificationsAsync,
} from 'expo-notifications';
import { defineTask } from 'expo-task-manager';
import { isAppActive } from './appState';
import { platformName } from './device';
import { ownNativeModule } from './nativeModules';
import { notificationData } from './notificationData';

declare module './nativeModules' {
  interface OwnNativeModules {
    /** On iOS the messaging service's own token; the system itself only knows Apple's. */
    XeltoMessaging: { getToken(): Promise<string | null>; deleteToken?(): Promise<void> };
  }
}

export interface RemoteMessage {
  messageId?: string | null;
  notification?: { title?: string | null; body?: string | null } | null;
  data?: Record<string, unknown> | null;
}

/** The token under which the messaging service knows this installation, if there is one. */
export async function getPushToken(): Promise<string | null> {
  if (platformName === 'ios') return (await ownNativeModule('XeltoMessaging')?.getToken()) ?? null;
  return (await getDevicePushTokenAsync()).data;
}

/** Whatever is still sent to the token gets nowhere then. Needs a line; the next read makes a new one. */
export async function deletePushToken(): Promise<void> {
  const messaging = platformName === 'ios' && ownNativeModule('XeltoMessaging');
  // Without the service an iPhone still gets what is sent to the token of a build that had it.
  if (messaging) await messaging.deleteToken?.();
  else await unregisterForNotificationsAsync();
}

/** Reports every new token; on iOS the first one too, which nobody else asks for. */
export function subscribePushToken(listener: (token: string) => void): () => void {
  const report = () => {
    getPushToken().then(
      (token) => token && listener(token),
      () => undefined,
    );
  };
  const subscription = addPushTokenListener(({ data }) =>
    platformName === 'ios' ? report() : listener(String(data)),
  );
  if (platformName === 'ios') report();
  return () => subscription.remove();
}

// The app shows messages itself: the system shows only what the app puts up.
setNotificationHandler({
  handleNotification: async ({ request }) => {
    const own = !isPush(request.trigger);
    return {
      shouldShowBanner: own,
      shouldShowList: own,
      shouldPlaySound: own,
      shouldSetBadge: false,
    };
  },
});

const isPush = (trigger: unknown): boolean =>
  (trigger as { type?: string } | null)?.type === 'push';

/** Messages that arrive while the app is in front. */
export function subscribeMessages(listener: (message: RemoteMessage) => void): () => void {
  const subscription = addNotificationReceivedListener(({ request }) => {
    if (!isPush(request.trigger)) return;
    const { remoteMessage } = request.trigger as { remoteMessage?: RemoteMessage };
    listener(remoteMessage ?? { data: notificationData(request) });
  });
  return () => subscription.remove();
}

const BACKGROUND_TASK = 'xelto-background-message';

/** Messages that arrive while the app is away or not running. To be called before any screen. */
export function onBackgroundMessage(handler: (message: RemoteMessage) => Promise<void>): void {
  if (platformName !== 'android') return;
  defineTask<RemoteMessage>(BACKGROUND_TASK, async ({ data }) => {
    // The task also runs for messages that the app gets in front, and for pressed buttons.
    if (data?.messageId && !isAppActive()) await handler(data);
  });
  registerTaskAsync(BACKGROUND_TASK).catch(() => undefined);
}
