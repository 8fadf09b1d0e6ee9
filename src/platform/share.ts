import { shareAsync } from 'expo-sharing';
import { platformName } from './device';
import type { LocalFile } from './localFile';
import { openSystemView } from './systemViews';

/**
 * Opens the system's share sheet for a file and settles when the user is back, whatever he did.
 * The app he chose may still be reading the file then.
 */
export async function shareFile({ path, type }: LocalFile, title?: string): Promise<void> {
  // An iPhone goes by the name's ending, and would add a second one for the type.
  const options = platformName === 'android' ? { mimeType: type, dialogTitle: title } : {};
  await openSystemView(() => shareAsync(path, options));
}

/** Lets the user keep a file outside the app: phones offer that in the share sheet. */
export const saveFile = (file: LocalFile): Promise<void> => shareFile(file);
