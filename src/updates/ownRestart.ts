import { addToStorage, getFromStorage, removeFromStorage } from '#/backend/storage/durableStore';
import { restartApp } from '#/platform/restart';

const KEY = 'ota_restarted_at';
const LONGEST_RESTART_MS = 60_000;

/** Starts the script anew, and lets the next one know that nobody opened the app. */
export async function restartIntoUpdate(): Promise<void> {
  await addToStorage({ key: KEY, value: Date.now() }).catch(() => undefined);
  await restartApp();
}

/** Whether the app has just restarted itself. Only the first to ask is told. */
export async function hasRestartedItself(): Promise<boolean> {
  const at = await getFromStorage<number>({ key: KEY });
  if (!at) return false;
  await removeFromStorage({ key: KEY });
  return Math.abs(Date.now() - at) < LONGEST_RESTART_MS;
}
