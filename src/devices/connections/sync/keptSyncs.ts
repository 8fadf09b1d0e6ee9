import type { NearbyDevice } from '#/shell/chrome/deviceConnections';
import type { DeviceSyncCheckpoint } from './checkpoint';
import { sameDevice } from './sameDevice';

/** Where unfinished syncs are stored: the one to go on with, and those of other devices. */
export interface CheckpointShelf {
  hold(text: string): Promise<void>;
  clear(): Promise<void>;
  park(checkpoint: DeviceSyncCheckpoint): Promise<void>;
  parked(device: NearbyDevice): Promise<DeviceSyncCheckpoint | null>;
  drop(device: NearbyDevice): Promise<void>;
}

/** A user's unfinished syncs. `changed` hears which one is to be gone on with. */
export function createKeptSyncs(
  shelf: CheckpointShelf,
  changed: (held: DeviceSyncCheckpoint | null) => void,
) {
  let held: DeviceSyncCheckpoint | null = null;
  /** Put aside for the sync of another device, as far as somebody has looked for them. */
  let aside: DeviceSyncCheckpoint[] = [];
  const isHeldFor = (device: NearbyDevice) => held !== null && sameDevice(held.device, device);
  const asideWithout = (device: NearbyDevice) =>
    aside.filter((other) => !sameDevice(other.device, device));
  const hold = (checkpoint: DeviceSyncCheckpoint | null) => {
    held = checkpoint;
    changed(held);
  };
  return {
    get held() {
      return held;
    },
    /** All that the phone's rides may still finish. */
    get unfinished() {
      return held ? [held, ...aside] : aside;
    },
    restore(
      checkpoint: DeviceSyncCheckpoint | null,
      others: readonly DeviceSyncCheckpoint[],
    ): void {
      aside = [...others];
      hold(checkpoint);
    },
    of: async (device: NearbyDevice) => (isHeldFor(device) ? held : shelf.parked(device)),
    /** Goes on with this one; that of another device waits until it is there again. */
    async take(checkpoint: DeviceSyncCheckpoint): Promise<void> {
      const { device } = checkpoint;
      const before = isHeldFor(device) ? null : held;
      if (before) await shelf.park(before);
      aside = [...asideWithout(device), ...(before ? [before] : [])];
      hold(checkpoint);
    },
    save: shelf.hold,
    async letGo(device: NearbyDevice): Promise<void> {
      aside = asideWithout(device);
      if (isHeldFor(device)) {
        hold(null);
        await shelf.clear();
      }
      await shelf.drop(device);
    },
  };
}

export type KeptSyncs = ReturnType<typeof createKeptSyncs>;
