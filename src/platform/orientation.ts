import { Platform } from 'react-native';

type Side = 'LANDSCAPE' | 'PORTRAIT_UP';

/** Only Android turns: the app is declared upright, and an iPhone ends what asks for more. */
function lock(side: Side): void {
  if (Platform.OS !== 'android') return;
  import('expo-screen-orientation')
    .then(({ lockAsync, OrientationLock }) => lockAsync(OrientationLock[side]))
    .catch(() => undefined); // The content is turned by whoever asked.
}

export const lockLandscape = (): void => lock('LANDSCAPE');
export const lockPortrait = (): void => lock('PORTRAIT_UP');
