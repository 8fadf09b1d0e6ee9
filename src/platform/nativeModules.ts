import { NativeModules } from 'react-native';

/** The app's own native modules, as far as the script side calls them. */
export interface OwnNativeModules {
  /** Background sync of cycling computers; forgets one user, or everyone with "*". */
  XeltoDeviceSync: { clear(userId: string): Promise<void> };
  /** The installed package, which may be newer than the script that runs in it. */
  XeltoAppInfoModule: { getVersionName(): Promise<string> };
  XeltoGarminClassic: Record<string, (...args: never[]) => Promise<unknown>>;
  XeltoRecordingRuntime: Record<string, (...args: never[]) => Promise<unknown>>;
  XeltoRecordingExport: Record<string, (...args: never[]) => Promise<unknown>>;
  GarminUsbModule: Record<string, (...args: never[]) => Promise<unknown>>;
}

/** The module, or null in a build that doesn't carry it (the browser, for one). */
export function ownNativeModule<Name extends keyof OwnNativeModules>(
  name: Name,
): OwnNativeModules[Name] | null {
  return (NativeModules?.[name] as OwnNativeModules[Name] | undefined) ?? null;
}
