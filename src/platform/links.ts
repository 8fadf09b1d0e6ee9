import { Linking } from 'react-native';
import { platformName } from './device';
import { sha256Hex } from './hash';
import { asyncStore } from './kv';

const TOLD = 'xelto_launch_link';

/**
 * The link that started the app, or null. Android names it at every start of the script until the
 * app's window is closed for good, also after a restart and from the list of recent apps: it is
 * told once.
 */
export async function launchLink(): Promise<string | null> {
  const link = (await Linking.getInitialURL()) ?? null;
  if (platformName !== 'android') return link;
  // A link may hold secrets, and this store keeps none.
  const mark = sha256Hex(link ?? '');
  if ((await asyncStore.get(TOLD)) === mark) return null;
  await asyncStore.set(TOLD, mark);
  return link;
}

export function subscribeLinks(listener: (url: string) => void): () => void {
  const subscription = Linking.addEventListener('url', ({ url }) => listener(url));
  return () => subscription.remove();
}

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
