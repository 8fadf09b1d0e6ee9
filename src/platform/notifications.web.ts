/*
 * Does nothing for notifications in a browser: calls settle at once, handlers are never called,
 * and the function that ends a subscription has nothing to undo.
 */
import type { LocalNotification, NotificationChannel, PressedNotification } from './notifications';

export async function createNotificationChannel(_channel: NotificationChannel): Promise<void> {}

export async function showNotification(_notification: LocalNotification): Promise<void> {}

export async function removeNotifications(): Promise<void> {}

export const subscribeNotificationPresses =
  (_listener: (pressed: PressedNotification) => void): (() => void) =>
  () =>
    undefined;

export function onBackgroundNotificationEvent(
  _handler: (pressed: PressedNotification) => void,
): void {}
