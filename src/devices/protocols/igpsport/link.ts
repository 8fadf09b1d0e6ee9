import type { DeviceWorkoutItem } from '../deviceWorkout';

/** What a computer says of itself. Foreign text: it is shown, and never becomes part of a path. */
export interface IgpDeviceIdentity {
  model?: string;
  firmware?: string;
  serial?: string;
}

type Progress = (bytes: number) => void;

/** What can be done with a connected computer. One request at a time. */
export interface IgpLink {
  /** Missing where the device doesn't tell. */
  readonly identity?: IgpDeviceIdentity;
  /** Newest first. */
  list(signal?: AbortSignal): Promise<DeviceWorkoutItem[]>;
  download(
    item: Pick<DeviceWorkoutItem, 'timestamp'>,
    signal?: AbortSignal,
    progress?: Progress,
  ): Promise<Uint8Array>;
  supportsWorkouts(signal?: AbortSignal): Promise<boolean>;
  /** Resolves once the device has taken the workout. */
  uploadWorkout(
    file: Uint8Array,
    id: number,
    name: string,
    signal?: AbortSignal,
    progress?: Progress,
  ): Promise<void>;
  disconnect(): Promise<void>;
}
