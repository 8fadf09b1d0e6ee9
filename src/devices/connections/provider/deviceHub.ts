import { useEffect, useState } from 'react';
import { createHeld, useHeld } from '#/backend/store/held';
import type { Id } from '#/backend/types';
import { noteBluetoothAsked } from '#/platform/bluetooth';
import { asyncStore } from '#/platform/kv';

const wanted = createHeld(false);
const holds = createHeld(0);

const want = () => wanted.set(true);

/** For screens that add devices: brings up the device jobs, which rest until there is a device. */
export const useDeviceHub = (): void => useEffect(want, []);

/** Keeps the app from syncing devices by itself, as while the user looks for one. */
export function holdAutomaticSync(): () => void {
  holds.set(holds.get() + 1);
  let held = true;
  return () => {
    if (held) holds.set(holds.get() - 1);
    held = false;
  };
}

export const useAutomaticSyncHeld = (): boolean => useHeld(holds) > 0;

async function hasDevice(owner: Id): Promise<boolean> {
  const families = [`xelto:ring:${owner}`, `xelto:igp:${owner}`, `xelto:garmin:${owner}`];
  const keys = [...families, `xelto:igp:${owner}:job`, `xelto:garmin:${owner}:devices`];
  const texts = await Promise.all(keys.map((key) => asyncStore.get(key).catch(() => null)));
  return texts.some(Boolean);
}

/**
 * Whether the jobs are needed: this user has a device, or somebody has asked for them. Undefined until
 * the phone has looked for one.
 */
export function useHubWanted(owner: Id | null): boolean | undefined {
  const [withoutDevice, setWithoutDevice] = useState<Id | null>(null);
  useEffect(() => {
    if (!owner || wanted.get()) return;
    void hasDevice(owner).then(async (has) => {
      if (!has) return setWithoutDevice(owner);
      await noteBluetoothAsked().catch(() => undefined);
      want();
    });
  }, [owner]);
  const isWanted = useHeld(wanted);
  return isWanted || (owner && owner === withoutDevice ? false : undefined);
}
