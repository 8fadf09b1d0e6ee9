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

const HOME_ZONE = 'Asia/Tehran';

/** The time zone the phone is in now, such as "Asia/Tehran". */
export function deviceTimezone(): string {
  const sources = [
    () => new Intl.DateTimeFormat().resolvedOptions().timeZone,
    () => Localization.getCalendars()[0]?.timeZone,
  ];
  for (const source of sources) {
    try {
      const zone = source();
      if (zone) return zone;
    } catch {
      // The next one may know it.
    }
  }
  return HOME_ZONE;
}

/** Milliseconds since an arbitrary start; never jumps when the clock is set. */
export const monotonicNow = (): number => performance.now();
