import type { DeviceWorkoutItem } from '#/devices/protocols/deviceWorkout';
import { cancelled } from '#/devices/protocols/wire/deviceRequest';
import type { NearbyDevice } from '#/shell/chrome/deviceConnections';

/** A connected device, as a sync uses it. */
export interface DeviceLink {
  /** With what it has found out about itself. */
  device: NearbyDevice;
  /** The same for every connection to the same device; missing where the link sees to that. */
  identity?: string;
  list(signal: AbortSignal): Promise<DeviceWorkoutItem[]>;
  /** Missing where all devices of the family do. */
  takesWorkouts?(signal: AbortSignal): Promise<boolean>;
  download(
    item: DeviceWorkoutItem,
    signal: AbortSignal,
    progress: (bytes: number) => void,
  ): Promise<Uint8Array>;
  sendWorkout(
    file: Uint8Array,
    fileId: Uint8Array,
    signal: AbortSignal,
    progress: (bytes: number) => void,
    about: { id: number; name: string },
  ): Promise<void>;
  /** `finished` once nothing more is wanted of the device. */
  close(finished: boolean): Promise<void>;
}

/** Connects a device; `lost` is called when the link ends by itself. */
export type ConnectDevice = (
  device: NearbyDevice,
  signal: AbortSignal,
  lost: (error: Error) => void,
) => Promise<DeviceLink>;

export type LinkPhase = 'idle' | 'connecting' | 'connected' | 'error';

export interface LinkKeeper {
  /** The link that there is, or a new one. A device that couldn't be reached isn't tried again. */
  open(): Promise<DeviceLink>;
  /** Ends the link in the background; the next one is new. */
  release(finished?: boolean): void;
  /** Lets the next `open` try a device that couldn't be reached. */
  retry(): void;
  /** A link that broke off, in place of what failed because of it. */
  reasonOf(error: unknown): unknown;
  /** Resolves once every link has been closed. */
  closed(): Promise<unknown>;
}

interface KeeperParts {
  connect: ConnectDevice;
  device: NearbyDevice;
  active(): boolean;
  signal: AbortSignal;
  /** Hears of each new link before anybody uses it. */
  opened(link: DeviceLink): Promise<void>;
  show(phase: LinkPhase, error?: Error): void;
}

/** Keeps the one link that a sync has to its device, from the first need of it on. */
export function createLinkKeeper({
  connect,
  device,
  active,
  signal,
  opened,
  show,
}: KeeperParts): LinkKeeper {
  let link: DeviceLink | null = null;
  let known: DeviceLink | null = null;
  let loss: Error | null = null;
  let unreachable: unknown = null;
  let closing: Promise<unknown> = Promise.resolve();

  const close = (ended: DeviceLink, finished: boolean) => {
    const closed = ended.close(finished).catch(() => undefined);
    closing = Promise.all([closing, closed]);
  };

  function release(finished = false): void {
    if (!link) return;
    const ended = link;
    link = null;
    show('idle');
    close(ended, finished);
  }

  async function connectAnew(): Promise<DeviceLink> {
    let isLost = false;
    loss = null;
    show('connecting');
    const made = await connect(known?.device ?? device, signal, (error) => {
      isLost = true;
      if (!active() || (link && link !== made)) return;
      loss = error;
      show('error', error);
      if (link) close(link, false);
      link = null;
    });
    try {
      if (!active()) throw cancelled();
      if (isLost) throw loss ?? new Error('DEVICE_DISCONNECTED');
      if (known && known.identity !== made.identity) throw new Error('GARMIN_ROUTE_IDENTITY');
      known = made;
      link = made;
      await opened(made);
    } catch (error) {
      link = null;
      close(made, false);
      throw error;
    }
    show('connected');
    return made;
  }

  return {
    async open() {
      if (!active()) throw cancelled();
      if (link) return link;
      if (unreachable) throw unreachable;
      try {
        return await connectAnew();
      } catch (error) {
        unreachable = error;
        throw error;
      }
    },
    release,
    retry() {
      unreachable = null;
    },
    reasonOf(error) {
      const isCancelled = error instanceof Error && error.message === 'DEVICE_CANCELLED';
      return isCancelled && active() ? (loss ?? error) : error;
    },
    closed: () => closing,
  };
}
