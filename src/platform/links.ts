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
