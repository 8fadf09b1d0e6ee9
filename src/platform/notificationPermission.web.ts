/*
 * Answers for a browser at once and without asking: notifications are denied, no channel is
 * blocked, nothing was refused, and opening the settings does nothing.
 */
import type { NotificationAuthorisation, PermissionAnswer } from './notificationPermission';

export const notificationAuthorisation = async (): Promise<NotificationAuthorisation> => 'denied';

export const isChannelBlocked = async (_channelId: string): Promise<boolean> => false;

export const wasNotificationRefused = async (): Promise<boolean> => false;

export const askNotificationPermission = async (): Promise<PermissionAnswer> => 'denied';

export async function openNotificationSettings(_channelId?: string): Promise<void> {}
