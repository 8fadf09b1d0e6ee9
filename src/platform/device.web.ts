import type { PlatformName } from './device';

export const platformName = 'web' as PlatformName;

export const androidApiLevel = 0;

export function deviceLanguage(): string {
  return globalThis.navigator?.languages?.[0] ?? globalThis.navigator?.language ?? '';
}

export const deviceTimezone = (): string =>
  new Intl.DateTimeFormat().resolvedOptions().timeZone || 'Asia/Tehran';

export const monotonicNow = (): number => performance.now();
