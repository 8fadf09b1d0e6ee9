import { File } from 'expo-file-system';
import { startActivityAsync } from 'expo-intent-launcher';
import { NativeModules } from 'react-native';

/** The native side's part in an update; a build without it leaves the check to the system. */
interface PackageCheckModule {
  /**
   * Whether the file holds a package with the name and the signing certificate of the running app.
   * The system itself refuses only a wrong certificate under the same name: a package of any other
   * name would be installed beside the app.
   */
  isUpdateOfThisApp(file: string): Promise<boolean>;
}

const GRANT_READ_URI_PERMISSION = 1;

export async function isUpdateOfThisApp(path: string): Promise<boolean> {
  const native = NativeModules.XeltoPackageCheckModule as PackageCheckModule | undefined;
  return native ? native.isUpdateOfThisApp(path) : true;
}

/** Hands a package to Android's installer; settles when the user is back. */
export async function openPackage(path: string, displayName: string): Promise<void> {
  await startActivityAsync('android.intent.action.VIEW', {
    data: new File(path).contentUri,
    type: 'application/vnd.android.package-archive',
    flags: GRANT_READ_URI_PERMISSION,
    extra: { 'android.intent.extra.TITLE': displayName },
  });
}
