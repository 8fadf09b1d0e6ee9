import { I18nManager } from 'react-native';

/** Keeps the native layout left to right, whatever language the phone speaks. */
export async function ensureNativeLayoutBaseline(): Promise<void> {
  // The phone remembers both; a layout that is mirrored already stays so until the next start.
  I18nManager.allowRTL(false);
  I18nManager.forceRTL(false);
}

export function setPageLanguage(_language: string): void {}
