import { Linking } from 'react-native';
import { sha256Hex } from './hash';
import { asyncStore } from './kv';
import { noteWayIn } from './wayIn';

const FOLLOWED = 'xelto_followed_link';

let opened: string | null = null;

/** The link that opened the app's window, or null. */
export async function launchLink(): Promise<string | null> {
  opened = (await Linking.getInitialURL()) ?? null;
  if (opened) noteWayIn();
  const followed = await asyncStore.get(FOLLOWED).catch(() => null);
  if (!followed) return opened;
  await asyncStore.remove(FOLLOWED).catch(() => undefined);
  return opened && sha256Hex(opened) === followed ? null : opened;
}

/** For when the script starts anew in the same window: that goes on naming its link. */
export async function noteFollowedLink(): Promise<void> {
  // A link may hold secrets, and this store keeps none.
  if (opened) await asyncStore.set(FOLLOWED, sha256Hex(opened));
}

export function subscribeLinks(listener: (url: string) => void): () => void {
  const subscription = Linking.addEventListener('url', ({ url }) => {
    noteWayIn();
    listener(url);
  });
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
