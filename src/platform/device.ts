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

function systemTimezone(): string | undefined {
  try {
    return Localization.getCalendars()[0]?.timeZone ?? undefined;
  } catch {
    return undefined;
  }
}

/** The script engine reads the zone once: all its times are of this one, wherever the phone goes. */
const zoneOfStart = systemTimezone();

/** The time zone that the script's clock shows, such as "Asia/Tehran". */
export const deviceTimezone = (): string => zoneOfStart ?? HOME_ZONE;

/** Whether the phone has come to another time zone, which only a script that starts anew goes by. */
export const isTimezoneOld = (): boolean => (systemTimezone() ?? zoneOfStart) !== zoneOfStart;

/** Milliseconds since an arbitrary start; never jumps when the clock is set. */
export const monotonicNow = (): number => performance.now();
