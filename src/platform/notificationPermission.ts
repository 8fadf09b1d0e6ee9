import Constants from 'expo-constants';
import {
  AndroidImportance,
  getNotificationChannelAsync,
  getPermissionsAsync,
  IosAuthorizationStatus,
  requestPermissionsAsync,
} from 'expo-notifications';
// biome-ignore lint/correctness/useReactNativePlatformComponents: called on Android only
import { Linking, type Permission, PermissionsAndroid } from 'react-native';
import { whileAsking } from './appState';
import { platformName } from './device';

export type NotificationAuthorisation = 'granted' | 'denied' | 'unasked';

export async function notificationAuthorisation(): Promise<NotificationAuthorisation> {
  const { granted, ios } = await getPermissionsAsync();
  if (granted || (ios && ios.status >= IosAuthorizationStatus.AUTHORIZED)) return 'granted';
  return ios?.status === IosAuthorizationStatus.NOT_DETERMINED ? 'unasked' : 'denied';
}

export async function isChannelBlocked(channelId: string): Promise<boolean> {
  if (platformName !== 'android') return false;
  const channel = await getNotificationChannelAsync(channelId);
  return channel?.importance === AndroidImportance.NONE;
}

const POST_NOTIFICATIONS = 'android.permission.POST_NOTIFICATIONS' as Permission;

export interface PermissionRationale {
  title: string;
  message: string;
  buttonPositive: string;
  buttonNegative: string;
}

export type PermissionAnswer = 'granted' | 'denied' | 'never_ask_again';

/** Asks the user; on Android with the reason, where the system wants one given. */
export async function askNotificationPermission(
  rationale?: PermissionRationale,
): Promise<PermissionAnswer> {
  if (platformName === 'android') {
    return whileAsking(() => PermissionsAndroid.request(POST_NOTIFICATIONS, rationale));
  }
  return (await whileAsking(requestPermissionsAsync)).granted ? 'granted' : 'denied';
}

/** The system's page for the app's notifications, or for one channel of them. */
export async function openNotificationSettings(channelId?: string): Promise<void> {
  if (platformName !== 'android') return Linking.openSettings();
  const provider = 'android.provider.extra';
  const app = {
    key: `${provider}.APP_PACKAGE`,
    value: Constants.expoConfig?.android?.package ?? '',
  };
  if (!channelId) return Linking.sendIntent('android.settings.APP_NOTIFICATION_SETTINGS', [app]);
  const channel = { key: `${provider}.CHANNEL_ID`, value: channelId };
  return Linking.sendIntent('android.settings.CHANNEL_NOTIFICATION_SETTINGS', [app, channel]);
}
