import { reloadAppAsync } from 'expo';
import { type TurboModule, TurboModuleRegistry } from 'react-native';
import { isKeptAwake, stopForegroundService } from './foregroundService';
import { noteFollowedLink } from './links';

interface SourceCode extends TurboModule {
  getConstants(): { scriptURL?: string };
}

/** Starts the script anew; the native launcher chooses which one. */
export async function restartApp(): Promise<void> {
  await noteFollowedLink().catch(() => undefined);
  // What still keeps Android awake after a recording can be ended by no other script.
  if (isKeptAwake()) await stopForegroundService().catch(() => undefined);
  await reloadAppAsync('The script starts anew');
}

/** Whether the script that runs is the one in Android's installer package. */
export const runsPackageScript = (): boolean =>
  TurboModuleRegistry.get<SourceCode>('SourceCode')
    ?.getConstants()
    .scriptURL?.startsWith('assets://') ?? false;
