import * as Haptics from 'expo-haptics';

/** A short tick under the finger. */
export function tick(): void {
  Haptics.selectionAsync().catch(() => undefined);
}
