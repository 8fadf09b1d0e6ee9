import { isSignedOut } from '#/backend/session/authSession';
import { startLocale } from '#/locale/startLocale';
import { t } from '#/locale/translate';
import { platformName } from '#/platform/device';
import { asyncStore } from '#/platform/kv';
import { createNotificationChannel, showNotification } from '#/platform/notifications';
import type { RemoteMessage } from '#/platform/pushMessages';

export const PUSH_CHANNEL_ID = 'xelto_default';
/** Stands from a sign-out until the token that the server knows of that user is deleted. */
export const FORMER_TOKEN_KEY = 'xelto_former_push_token';

export async function ensurePushNotificationChannel(): Promise<void> {
  if (platformName !== 'android') return;
  // A message may start the app without the screens that otherwise load its texts.
  await startLocale();
  await createNotificationChannel({
    id: PUSH_CHANNEL_ID,
    name: t('native.na363796d4bcc'),
    description: t('native.nf89309bafb14'),
    loud: true,
  });
}

const firstText = (...texts: unknown[]): string =>
  texts.map((text) => String(text ?? '').trim()).find(Boolean) ?? '';

/**
 * Android leaves it to the app to show what it is sent. The server may go on sending to a phone whose
 * user has signed out, and what it says is for nobody else. The next user gets his own through a new token.
 */
export async function displayRemoteMessageNotification(message: RemoteMessage): Promise<void> {
  if (platformName !== 'android' || (await isSignedOut())) return;
  if ((await asyncStore.get(FORMER_TOKEN_KEY).catch(() => null)) !== null) return;
  const { messageId, notification } = message;
  const data = Object.fromEntries(
    Object.entries(message.data ?? {})
      .filter(([, value]) => value != null)
      .map(([name, value]) => [name, String(value)]),
  );
  await ensurePushNotificationChannel();
  await showNotification({
    id: messageId || `fcm-${Date.now()}`,
    title: firstText(notification?.title, data.title, 'Xeltora'),
    body: firstText(notification?.body, data.body, t('native.ne0c81eb03b40')),
    channelId: PUSH_CHANNEL_ID,
    data,
  });
}
