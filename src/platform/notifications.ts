import {
  AndroidImportance,
  AndroidNotificationPriority,
  addNotificationResponseReceivedListener,
  clearLastNotificationResponse,
  dismissAllNotificationsAsync,
  getLastNotificationResponse,
  type NotificationResponse,
  scheduleNotificationAsync,
  setNotificationChannelAsync,
} from 'expo-notifications';
import { notificationData } from './notificationData';
import { noteWayIn } from './wayIn';

export interface NotificationChannel {
  id: string;
  name: string;
  description?: string;
  /** A loud one comes with sound and vibration and shows above other apps. */
  loud: boolean;
}

export interface LocalNotification {
  id: string;
  title: string;
  body: string;
  channelId: string;
  data?: Record<string, string>;
}

/** A notification that the user pressed, whoever put it up. */
export interface PressedNotification {
  /** The same however often one press is reported. */
  id: string;
  data: Record<string, unknown>;
}

type PressListener = (pressed: PressedNotification) => void;

/** Makes the Android channel, or renames the one that there is. */
export async function createNotificationChannel(channel: NotificationChannel): Promise<void> {
  await setNotificationChannelAsync(channel.id, {
    name: channel.name,
    description: channel.description ?? null,
    importance: channel.loud ? AndroidImportance.HIGH : AndroidImportance.LOW,
    sound: channel.loud ? 'default' : null,
    enableVibrate: channel.loud,
  });
}

/** Shows it at once, in place of an earlier one of the same id. Its icons are the build's. */
export async function showNotification(notification: LocalNotification): Promise<void> {
  const { id, title, body, data, channelId } = notification;
  await scheduleNotificationAsync({
    identifier: id,
    content: { title, body, data, sound: 'default', priority: AndroidNotificationPriority.HIGH },
    trigger: { channelId },
  });
}

/** Takes all of the app's away, whoever put them up. */
export const removeNotifications = (): Promise<void> => dismissAllNotificationsAsync();

let inApp: PressListener | undefined;
let inBackground: PressListener | undefined;
let lastPress = '';

function onPress(response: NotificationResponse): void {
  const { request, date } = response.notification;
  // The press that starts the app is reported twice: as an event and as the last one.
  const id = `${request.identifier} ${date} ${response.actionIdentifier}`;
  const listener = inApp ?? inBackground;
  if (id === lastPress || !listener) return;
  lastPress = id;
  noteWayIn();
  clearLastNotificationResponse();
  listener({ id, data: notificationData(request) });
}

let watching = false;

function watchPresses(): void {
  if (!watching) addNotificationResponseReceivedListener(onPress);
  watching = true;
  const last = getLastNotificationResponse();
  if (last) onPress(last);
}

/** Presses while the app shows its screens, and the one that started it. */
export function subscribeNotificationPresses(listener: PressListener): () => void {
  inApp = listener;
  watchPresses();
  return () => {
    if (inApp === listener) inApp = undefined;
  };
}

/** Takes the presses that come while no screen listens. To be called before any screen. */
export function onBackgroundNotificationEvent(handler: PressListener): void {
  inBackground = handler;
  watchPresses();
}
