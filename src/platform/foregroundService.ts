import { AppRegistry } from 'react-native';
import { platformName } from './device';
import { ownNativeModule } from './nativeModules';
import { sleep } from './sleep';

/** What keeps the app going: the phone's place, or devices that are connected to it. */
export type ForegroundServiceType = 'location' | 'connectedDevice';

interface ServiceNotification {
  title: string;
  body: string;
}

interface ServiceOptions {
  taskName: string;
  taskTitle: string;
  taskDesc: string;
  taskIcon: { name: string; type: string };
  foregroundServiceType: ForegroundServiceType[];
}

declare module './nativeModules' {
  interface OwnNativeModules {
    /** Part of the package react-native-background-actions. */
    RNBackgroundActions: {
      /** An iPhone goes without any. */
      start(options: ServiceOptions | Record<string, never>): Promise<void>;
      updateNotification(options: ServiceOptions): Promise<void>;
      stop(): Promise<void>;
    };
  }
}

const TASK = 'XeltoRecording';
/** A service that Android refuses never begins. */
const LONGEST_BEGINNING_MS = 3000;

let running = false;
let awake = false;
let noteBeginning = () => {};
let endTask = () => {};

/**
 * Android keeps the phone awake, and the timers of scripts going, as long as this task runs. To be
 * called before any screen exists.
 */
export function registerForegroundService(): void {
  if (platformName !== 'android') return;
  AppRegistry.registerHeadlessTask(TASK, () => async () => {
    noteBeginning();
    // Android also starts it for an app that it ended, whose work is over.
    if (!running) return;
    awake = true;
    await new Promise<void>((resolve) => {
      endTask = resolve;
    });
  });
}

/** Whether the phone can't sleep now, whatever happens to its screen. */
export const isKeptAwake = (): boolean => awake;

/**
 * Starts the service with its notification, or shows the new text of the one that runs. False
 * in a build that has no such service.
 */
export async function showForegroundService(
  { title, body }: ServiceNotification,
  type: ForegroundServiceType,
): Promise<boolean> {
  const service = ownNativeModule('RNBackgroundActions');
  const options: ServiceOptions = {
    taskName: TASK,
    taskTitle: title,
    taskDesc: body,
    taskIcon: { name: 'notification_icon', type: 'drawable' },
    foregroundServiceType: [type],
  };
  if (running) {
    await service?.updateNotification(options);
    return service !== null;
  }
  running = true;
  try {
    // Positions come behind a locked screen only to the service of the package that looks for them.
    if (type === 'location') await (await positions()).ensureBackgroundSessionStarted();
    if (service) {
      const begun = new Promise<void>((resolve) => {
        noteBeginning = resolve;
      });
      await service.start(options);
      // Android ends the whole app when a service is stopped before it has begun.
      await Promise.race([begun, sleep(LONGEST_BEGINNING_MS)]);
    }
    return service !== null || type === 'location';
  } catch (error) {
    await stopForegroundService();
    throw error;
  }
}

export async function stopForegroundService(): Promise<void> {
  running = false;
  awake = false;
  endTask();
  await ownNativeModule('RNBackgroundActions')?.stop();
  await (await positions()).stopBackgroundSession();
}

/**
 * Phones go on with what a recording began that the app didn't survive. One that runs stays: the
 * user may have swiped the screens away and come back.
 */
export async function endForgottenService(): Promise<void> {
  if (running) return;
  if (platformName === 'android') await stopForegroundService();
  else await (await import('./positionWatch')).endForgottenWatch();
}

/**
 * For what is to end although the user locks the phone. An iPhone stops an app some seconds after it has
 * left the front: asked so, it gives half a minute. The answer says that the work is done.
 */
export function askForTime(): () => void {
  const phone = platformName === 'ios' ? ownNativeModule('RNBackgroundActions') : null;
  phone?.start({}).catch(() => undefined);
  return () => void phone?.stop().catch(() => undefined);
}

const positions = async () => (await import('expo-location/next')).Location;
