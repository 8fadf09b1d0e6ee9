import { NativeEventEmitter, NativeModules } from 'react-native';

/** A file of a plugged-in device. */
export interface DeviceFitFile {
  uri: string;
  name: string;
  size: number;
  lastModified: number;
}

/**
 * The storage of a watch or bike computer that is plugged in by USB, as far as the user has opened a
 * folder of it.
 */
export interface UsbStorage {
  /** Neither is there where nobody tells what is plugged in. */
  isFitnessDeviceConnected?(): Promise<boolean>;
  isGarminConnected?(): Promise<boolean>;
  /** The folder that the user opened before, for good. */
  getPersistedTreeUri(): Promise<string | null>;
  clearPersistedTreeUri(): Promise<void>;
  /** Lets the user open a folder; none when he changed his mind. */
  requestSmartActivitiesAccess(hint: string | null): Promise<{ treeUri?: string | null } | null>;
  listFitFiles(treeUri: string): Promise<{ folderName: string; files: DeviceFitFile[] }>;
  /** A copy that can be uploaded. */
  copyFitFileToCache(
    uri: string,
    name: string,
  ): Promise<{ name: string; uri: string; blob?: Blob }>;
  /** Removes those copies. */
  cleanCache(): Promise<void>;
  /** Where the device takes workouts from. */
  probeStorageLayout(
    treeUri: string,
  ): Promise<{ canWrite: boolean; writeFolderUri?: string | null }>;
  writeFitFileToDevice(
    treeUri: string,
    name: string,
    base64: string,
  ): Promise<{ writeFolderName: string; fileName: string }>;
}

/** The app's own native modules, as far as the script side calls them. */
export interface OwnNativeModules {
  /**
   * Background sync of cycling computers, on Android alone. It keeps the user's token in the phone's
   * key storage, and out of every log.
   */
  XeltoDeviceSync: {
    /** With 1 or more the module lends a computer to the app, so that it gets workouts. */
    workoutTransportVersion?: unknown;
    /** `job` is the sync to go on with, or an empty text. */
    configure(
      userId: string,
      device: string,
      token: string,
      server: string,
      job: string,
      locale: string,
    ): Promise<void>;
    start(automatic: boolean): Promise<void>;
    /** How far it is, as JSON. */
    status(userId: string): Promise<string>;
    pause(): Promise<void>;
    /** Forgets one user, or everyone with "*". */
    clear(userId: string): Promise<void>;
    /** A token for the loan, or false when the module needs the computer itself. */
    beginWorkoutSession(
      userId: string,
      device: string,
      recipient: string,
      recipientName: string,
      automatic: boolean,
    ): Promise<unknown>;
    renewWorkoutSession(userId: string, device: string, loan: unknown): Promise<void>;
    endWorkoutSession(
      userId: string,
      device: string,
      loan: unknown,
      resume: boolean,
      automatic: boolean,
    ): Promise<void>;
  };
  /** The installed package, which may be newer than the script that runs in it. */
  XeltoAppInfoModule: { getVersionName(): Promise<string> };
  /** Bluetooth Classic, on Android alone. Each link has a name, which the caller gives. */
  XeltoGarminClassic: {
    open(address: string, session: string): Promise<void>;
    /** Bytes in base64, as in the events. */
    write(session: string, data: string): Promise<void>;
    close(session: string): Promise<void>;
    bondedDevices?(): Promise<{ address: string; name: string | null }[]>;
    startDiscovery?(id: string): Promise<void>;
    stopDiscovery?(id: string): Promise<void>;
  };
  /** Remembers what was recorded when Android ended the app, and plays the cue of a workout. */
  XeltoRecordingRuntime: {
    setContext?(context: string): Promise<unknown>;
    getPreviousExit?(): Promise<PreviousExit | null>;
    /** The exit of this time isn't told again. */
    acknowledgeExit?(timestamp: number): Promise<unknown>;
    playCue?(): Promise<unknown>;
  };
  /** Puts a file where Android's users find it. */
  XeltoRecordingExport: {
    save?(path: string, name: string, mimeType: string): Promise<unknown>;
  };
  GarminUsbModule: UsbStorage;
}

/** The app as Android found it when it ended it. */
export interface PreviousExit {
  /** What was set last. */
  context?: string;
  timestamp: number;
  apkVersion?: string;
  model?: string;
  androidApi?: number;
  reason?: unknown;
  status?: unknown;
  pssKb?: number;
  rssKb?: number;
}

/** What the modules tell by themselves. */
export interface OwnNativeEvents {
  GarminClassicData: { session: string; data: string };
  GarminClassicClosed: { session: string };
  /** Services only where the device told of them. */
  GarminClassicFound: {
    session: string;
    address: string;
    name?: string | null;
    rssi?: number;
    services?: string[];
  };
}

/** The module, or null in a build that doesn't carry it (the browser, for one). */
export function ownNativeModule<Name extends keyof OwnNativeModules>(
  name: Name,
): OwnNativeModules[Name] | null {
  return (NativeModules?.[name] as OwnNativeModules[Name] | undefined) ?? null;
}

/** Listens to a module that there is; the answer ends it. */
export function onOwnNativeEvent<Name extends keyof OwnNativeEvents>(
  module: keyof OwnNativeModules,
  name: Name,
  listener: (event: OwnNativeEvents[Name]) => void,
): () => void {
  const events = new NativeEventEmitter(NativeModules[module]);
  const subscription = events.addListener(name, (event) =>
    listener(event as OwnNativeEvents[Name]),
  );
  return () => subscription.remove();
}
