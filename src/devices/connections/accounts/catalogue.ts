import type { CloudProvider } from './cloudProviders';

/** `key` also names the account in the user's `connected_apps`, and its logo. */
export type ConnectionApp = { label: string } & (
  | { key: 'garmin' | CloudProvider; supported: true }
  /** Can't be linked yet: nobody sees it. */
  | { key: string; supported: false }
);

/** The accounts that can be linked, in the order in which they are offered. */
export const connectionApps: readonly ConnectionApp[] = [
  { key: 'garmin', label: 'Garmin Connect', supported: true },
  { key: 'polar', label: 'Polar Flow', supported: true },
  { key: 'wahoo', label: 'Wahoo', supported: true },
  { key: 'coros', label: 'COROS', supported: true },
  { key: 'strava', label: 'Strava', supported: true },
  { key: 'suunto', label: 'Suunto', supported: true },
  { key: 'whoop', label: 'WHOOP', supported: true },
  { key: 'zepp', label: 'Amazfit (Zepp)', supported: true },
  { key: 'apple', label: 'Apple Health', supported: false },
  { key: 'samsung', label: 'Samsung Health', supported: false },
  { key: 'igps', label: 'iGPSPORT', supported: false },
];
