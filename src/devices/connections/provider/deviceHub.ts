import { useEffect, useState, useSyncExternalStore } from 'react';
import type { Id } from '#/backend/types';
import { asyncStore } from '#/platform/kv';

const listeners = new Set<() => void>();
let wanted = false;
let holds = 0;

function tell(): void {
  for (const listener of [...listeners]) listener();
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

function want(): void {
  if (wanted) return;
  wanted = true;
  tell();
}

/** For screens that add devices: brings up the device jobs, which rest until there is a device. */
export const useDeviceHub = (): void => useEffect(want, []);

/** Keeps the app from syncing devices by itself, as while the user looks for one. */
export function holdAutomaticSync(): () => void {
  holds += 1;
  let held = true;
  return () => {
    if (held) holds -= 1;
    held = false;
    tell();
  };
}

export const useAutomaticSyncHeld = (): boolean => useSyncExternalStore(subscribe, () => holds > 0);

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
    if (!owner || wanted) return;
    void hasDevice(owner).then((has) => {
      if (has) want();
      else setWithoutDevice(owner);
    });
  }, [owner]);
  const isWanted = useSyncExternalStore(subscribe, () => wanted);
  return isWanted || (owner && owner === withoutDevice ? false : undefined);
}
