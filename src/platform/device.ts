import * as Localization from 'expo-localization';
import { Platform } from 'react-native';

export type PlatformName = 'ios' | 'android' | 'web';

export const platformName = Platform.OS as PlatformName;

/** Android's API level, or 0 elsewhere. */
export const androidApiLevel = Platform.OS === 'android' ? Number(Platform.Version) || 0 : 0;

/** The language the user reads the phone in, such as "ar-SA", or an empty text. */
export function deviceLanguage(): string {
  return Localization.getLocales()[0]?.languageTag ?? '';
}

/** Milliseconds since an arbitrary start; never jumps when the clock is set. */
export const monotonicNow = (): number => performance.now();
