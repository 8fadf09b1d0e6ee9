import { Linking } from 'react-native';

/** The link that started the app, or null. */
export const launchLink = (): Promise<string | null> =>
  Promise.resolve(Linking.getInitialURL()).then((url) => url ?? null);

export function subscribeLinks(listener: (url: string) => void): () => void {
  const subscription = Linking.addEventListener('url', ({ url }) => listener(url));
  return () => subscription.remove();
}

export const canOpenAddress = (url: string): Promise<boolean> => Linking.canOpenURL(url);

/** Opens an address outside the app. Callers decide which addresses may be opened. */
export async function openAddress(url: string): Promise<void> {
  await Linking.openURL(url);
}

/** The app's own page in the system settings. */
export const openAppSettings = (): Promise<void> => Linking.openSettings();

/** Where Android's location is switched on; iPhones have no such page. */
export const openLocationSettings = (): Promise<void> =>
  Linking.sendIntent('android.settings.LOCATION_SOURCE_SETTINGS');

/** The system browser, called for at a press and told later where to go. */
export interface PendingPage {
  /** Fails when the browser doesn't take the address. */
  open(url: string): Promise<void>;
  /** Nothing is to be opened after all. */
  close(): void;
}

export const expectAddress = (): PendingPage => ({ open: openAddress, close: () => undefined });
