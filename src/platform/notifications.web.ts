import type {
  ForegroundServiceType,
  LocalNotification,
  NotificationChannel,
  PressedNotification,
} from './notifications';

export async function createNotificationChannel(_channel: NotificationChannel): Promise<void> {}

export async function showNotification(_notification: LocalNotification): Promise<void> {}

export const subscribeNotificationPresses =
  (_listener: (pressed: PressedNotification) => void): (() => void) =>
  () =>
    undefined;

export function onBackgroundNotificationEvent(
  _handler: (pressed: PressedNotification) => void,
): void {}

export function registerForegroundService(_run: () => Promise<void>): void {}

export const showForegroundService = async (
  _notification: LocalNotification,
  _type: ForegroundServiceType,
): Promise<boolean> => false;

export async function stopForegroundService(_notificationId: string): Promise<void> {}
