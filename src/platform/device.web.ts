/*
 * Answers the same questions as on a phone from the browser's own globals, with a fixed API level
 * of 0.
 */
import type { PlatformName } from './device';

export const platformName = 'web' as PlatformName;

export const androidApiLevel = 0;

export function deviceLanguage(): string {
  return globalThis.navigator?.languages?.[0] ?? globalThis.navigator?.language ?? '';
}

/**
 * Asked anew at each call, not kept from the start.
 */
export const deviceTimezone = (): string =>
  new Intl.DateTimeFormat().resolvedOptions().timeZone || 'Asia/Tehran';

/** A browser's script follows the zone by itself. */
export const isTimezoneOld = (): boolean => false;

export const monotonicNow = (): number => performance.now();
