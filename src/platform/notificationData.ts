import type { NotificationRequest } from 'expo-notifications';

/** The data that came with a notification. Messages on iPhones have it beside Apple's own fields. */
export function notificationData({
  content,
  trigger,
}: Pick<NotificationRequest, 'content' | 'trigger'>): Record<string, unknown> {
  const sent = trigger && 'payload' in trigger ? trigger.payload : undefined;
  return sent ?? content.data ?? {};
}
