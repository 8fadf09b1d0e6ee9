import { AppRegistry } from 'react-native';
import { after } from './after';
import { isAppActive } from './appState';
import { androidApiLevel, platformName } from './device';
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
/** Android may still be ending an earlier service, or switching location on. */
const AGAIN_MS = 300;
/** Time for what follows a recording to begin, and to end. */
const FIRST_ASKED_MS = 5000;
const LONGEST_ASKED_MS = 60_000;

/** For a recording. */
let running = false;
/** Android has accepted the service that keeps the phone awake. */
let accepted = false;
let awake = false;
/** Positions come behind a locked screen only to the service of the package that looks for them. */
let followed = false;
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

const optionsOf = (
  { title, body }: ServiceNotification,
  ...foregroundServiceType: ForegroundServiceType[]
): ServiceOptions => ({
  taskName: TASK,
  taskTitle: title,
  taskDesc: body,
  taskIcon: { name: 'notification_icon', type: 'drawable' },
  foregroundServiceType,
});

const waker = () => ownNativeModule('RNBackgroundActions');

async function keepAwake(options: ServiceOptions): Promise<void> {
  const begun = new Promise<void>((resolve) => {
    noteBeginning = resolve;
  });
  try {
    await waker()?.start(options);
  } catch (error) {
    // Whoever locks the phone at once records all the same.
    if (isAppActive()) throw error;
    return;
  }
  accepted = true;
  // Android ends the whole app when a service is stopped before it has begun.
  if (waker()) await Promise.race([begun, sleep(LONGEST_BEGINNING_MS)]);
}

/** Since Android 14 no service for positions begins while location is switched off. */
export const canFollow = async (): Promise<boolean> =>
  androidApiLevel < 34 || (await positions()).hasLocationServicesEnabled();

const follow = async (): Promise<boolean> =>
  (await positions()).ensureBackgroundSessionStarted().then(
    () => true,
    () => false,
  );

/** What a recording can count on. */
export interface ForegroundService {
  /** It goes on behind other apps and a locked screen, as far as the phone lets it. */
  kept: boolean;
  /** Nothing of it is left to begin. */
  whole: boolean;
}

/**
 * Begins what doesn't run yet of the service, and shows its text. `types` are those that it may have: where
 * there can be none for positions, another one keeps the phone awake.
 */
export async function showForegroundService(
  notification: ServiceNotification,
  types: readonly ForegroundServiceType[],
): Promise<ForegroundService> {
  const isFirst = !running;
  running = true;
  stopLingering();
  const wantsPlace = types.includes('location');
  // Android begins a service only for an app in front, or one that was there a moment ago.
  const begin = async (mayBegin: boolean) => {
    const mayFollow = wantsPlace && (await canFollow());
    if (mayFollow && mayBegin && !followed) followed = await follow();
    if (awake) return waker()?.updateNotification(optionsOf(notification));
    // Where Android refuses positions to this one, it ends the whole app.
    const type = types.find((one) => one !== 'location' || (mayFollow && followed));
    if (type && mayBegin && !accepted) await keepAwake(optionsOf(notification, type));
  };
  try {
    await begin(isFirst || isAppActive());
    if (isFirst && wantsPlace && !followed) {
      await sleep(AGAIN_MS);
      await begin(isAppActive());
    }
  } catch (error) {
    if (isFirst) await stopForegroundService();
    throw error;
  }
  const hasPlace = !wantsPlace || followed;
  // Some builds have the service for positions alone.
  const isKept = waker() ? awake : followed;
  return { kept: isKept && (hasPlace || !(await canFollow())), whole: accepted && hasPlace };
}

function letSleep(): Promise<void> | undefined {
  stopLingering();
  accepted = false;
  awake = false;
  endTask();
  return waker()?.stop();
}

async function stopFollowing(): Promise<void> {
  followed = false;
  await (await positions()).stopBackgroundSession();
}

export async function stopForegroundService(): Promise<void> {
  running = false;
  await letSleep();
  await stopFollowing();
}

let asked = 0;
let noteDone = () => {};
let stopLingering = () => {};

/**
 * After a recording: positions end at once, and the phone stays awake for what still asks for time, such as its
 * upload. The next recording takes the service over.
 */
export async function leaveForegroundService(notification: ServiceNotification): Promise<void> {
  if (!awake) return stopForegroundService();
  running = false;
  const end = () => void letSleep()?.catch(() => undefined);
  const endUnlessAsked = () => {
    if (asked === 0) end();
  };
  const stops = [
    after(LONGEST_ASKED_MS, end),
    after(FIRST_ASKED_MS, () => {
      noteDone = endUnlessAsked;
      endUnlessAsked();
    }),
  ];
  stopLingering = () => {
    for (const stop of stops) stop();
    noteDone = () => {};
  };
  await Promise.all([waker()?.updateNotification(optionsOf(notification)), stopFollowing()]);
}

/**
 * Phones go on with what a recording began that the app didn't survive. One that runs stays: the
 * user may have swiped the screens away and come back.
 */
export async function endForgottenService(): Promise<void> {
  if (running || awake) return;
  if (platformName === 'android') await stopForegroundService();
  else await (await import('./positionWatch')).endForgottenWatch();
}

/**
 * For what is to end although the user locks the phone. An iPhone stops an app some seconds after it has
 * left the front: asked so, it gives half a minute. Android has the service of a recording that has just ended
 * go on. The answer says that the work is done.
 */
export function askForTime(): () => void {
  asked += 1;
  const phone = platformName === 'ios' ? waker() : null;
  phone?.start({}).catch(() => undefined);
  return () => {
    asked -= 1;
    noteDone();
    phone?.stop().catch(() => undefined);
  };
}

const positions = async () => (await import('expo-location/next')).Location;
