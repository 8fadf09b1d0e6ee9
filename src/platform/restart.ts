import { reloadAppAsync } from 'expo';

/** Starts the script anew; the native launcher chooses which one. */
export const restartApp = (): Promise<void> => reloadAppAsync('A new version is installed');
