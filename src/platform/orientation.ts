import { Platform } from 'react-native';

/** Only Android turns: the app is declared upright, and an iPhone ends what asks for more. */
function lock(side: 'LANDSCAPE' | 'PORTRAIT_UP'): void {
  if (Platform.OS !== 'android') return;
  import('expo-screen-orientation')
    .then(({ lockAsync, OrientationLock }) => lockAsync(OrientationLock[side]))
    .catch(() => undefined); // The content is turned by whoever asked.
}

let holders = 0;

/** Turns the phone to landscape. The last one to let go turns it upright again, as the app is declared. */
export function holdLandscape(): () => void {
  holders += 1;
  lock('LANDSCAPE');
  return () => {
    holders -= 1;
    if (holders === 0) lock('PORTRAIT_UP');
  };
}
