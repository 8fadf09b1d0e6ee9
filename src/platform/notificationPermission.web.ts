import type {
  NotificationAuthorisation,
  PermissionAnswer,
  PermissionRationale,
} from './notificationPermission';

export const notificationAuthorisation = async (): Promise<NotificationAuthorisation> => 'denied';

export const isChannelBlocked = async (_channelId: string): Promise<boolean> => false;

export const askNotificationPermission = async (
  _rationale?: PermissionRationale,
): Promise<PermissionAnswer> => 'denied';

export async function openNotificationSettings(_channelId?: string): Promise<void> {}
