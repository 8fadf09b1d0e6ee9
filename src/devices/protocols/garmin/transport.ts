import type { DeviceWorkoutItem } from '../deviceWorkout';
import type { GarminDeviceInfo } from './deviceInfo';

/** What a connection found out about its device. */
export interface GarminIdentity extends GarminDeviceInfo {
  /** Where the device is reached from now on, once it was paired over Bluetooth Classic. */
  reconnectAddress?: string;
}

type Progress = (bytes: number) => void;

/** What can be done with a watch over whatever link. One transfer at a time. */
export interface GarminFiles {
  /** Newest first from older watches; newer ones tell them in an order of their own. */
  listWorkouts(signal?: AbortSignal): Promise<DeviceWorkoutItem[]>;
  download(item: DeviceWorkoutItem, signal?: AbortSignal, progress?: Progress): Promise<Uint8Array>;
  /** The watch tells workouts apart by their id of 8 bytes. */
  uploadWorkout(
    bytes: Uint8Array,
    id: Uint8Array,
    signal?: AbortSignal,
    progress?: Progress,
  ): Promise<void>;
  finishSync(): Promise<void>;
  disconnect(): Promise<void>;
}

/** The whole link to one watch or bike computer. */
export interface GarminTransport extends GarminFiles {
  /** `onError` hears what goes wrong once it is connected. */
  connect(
    address: string,
    signal?: AbortSignal,
    onError?: (error: Error) => void,
  ): Promise<GarminIdentity>;
  /** Resolves once the device takes requests. */
  prepare(signal?: AbortSignal): Promise<void>;
}

export interface GarminTransportOptions {
  /** Connects only to pair and to hear what the device is. */
  authOnly?: boolean;
  /** A Classic link to the device is open and brings its pairing key. */
  classicAlreadyOpen?: boolean;
  /** The device has to be this one. */
  expected?: { product?: number; unit?: number };
  /** The only service to try. */
  service?: string;
  /** Told what services the device has, and again with the one that was chosen. */
  onRoutes?: (services: string[], chosen?: string) => void;
}

export const CLASSIC = 'classic:';
