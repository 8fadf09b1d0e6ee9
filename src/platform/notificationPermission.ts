/*
 * Tells whether the app may notify, asks the user for it and opens the system's settings. The
 * phones differ: an iPhone reports a detailed status, while Android needs further questions about
 * a channel being off or an earlier refusal.
 */
import Constants from 'expo-constants';
import {
  AndroidImportance,
  getNotificationChannelAsync,
  getPermissionsAsync,
  IosAuthorizationStatus,
  requestPermissionsAsync,
} from 'expo-notifications';
import {
  Linking,
  type Permission,
  // biome-ignore lint/correctness/useReactNativePlatformComponents: called on Android only
  PermissionsAndroid,
  type TurboModule,
  TurboModuleRegistry,
} from 'react-native';
import { whileAsking } from './appState';
import { platformName } from './device';

export type NotificationAuthorisation = 'granted' | 'denied' | 'unasked';

export async function notificationAuthorisation(): Promise<NotificationAuthorisation> {
  const { granted, ios } = await getPermissionsAsync();
  // Provisional and ephemeral permission rank above AUTHORIZED on an iPhone, so they count as
  // granted too.
  if (granted || (ios && ios.status >= IosAuthorizationStatus.AUTHORIZED)) return 'granted';
  // Android gives no ios part, so whatever isn't granted there reads as denied, even before the
  // first question.
  return ios?.status === IosAuthorizationStatus.NOT_DETERMINED ? 'unasked' : 'denied';
}

export async function isChannelBlocked(channelId: string): Promise<boolean> {
  if (platformName !== 'android') return false;
  const channel = await getNotificationChannelAsync(channelId);
  // A channel that doesn't exist yet has no importance and so doesn't count as blocked.
  return channel?.importance === AndroidImportance.NONE;
}

const POST_NOTIFICATIONS = 'android.permission.POST_NOTIFICATIONS' as Permission;

interface AndroidPermissions extends TurboModule {
  shouldShowRequestPermissionRationale(permission: Permission): Promise<boolean>;
}

/** Whether the user has refused on Android, which then asks one last time. */
export async function wasNotificationRefused(): Promise<boolean> {
  if (platformName !== 'android') return false;
  const permissions = TurboModuleRegistry.get<AndroidPermissions>('PermissionsAndroid');
  // Without the native module the answer is false, the same as for a user who was never asked.
  return (await permissions?.shouldShowRequestPermissionRationale(POST_NOTIFICATIONS)) ?? false;
}

export type PermissionAnswer = 'granted' | 'denied' | 'never_ask_again';

/** Has the system ask the user. */
export async function askNotificationPermission(): Promise<PermissionAnswer> {
  if (platformName === 'android') {
    return whileAsking(() => PermissionsAndroid.request(POST_NOTIFICATIONS));
  }
  // An iPhone's refusal is always plain 'denied'; 'never_ask_again' can come from Android only.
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
  // An empty channel id is treated like none and opens the page for the whole app.
  if (!channelId) return Linking.sendIntent('android.settings.APP_NOTIFICATION_SETTINGS', [app]);
  const channel = { key: `${provider}.CHANNEL_ID`, value: channelId };
  return Linking.sendIntent('android.settings.CHANNEL_NOTIFICATION_SETTINGS', [app, channel]);
}
