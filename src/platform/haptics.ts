import * as Haptics from 'expo-haptics';

/** A short tick under the finger. */
export function tick(): void {
  Haptics.selectionAsync().catch(() => undefined);
}

export function notifyBySense(outcome: 'success' | 'warning' | 'error'): void {
  const kind = Haptics.NotificationFeedbackType;
  const type = { success: kind.Success, warning: kind.Warning, error: kind.Error }[outcome];
  Haptics.notificationAsync(type).catch(() => undefined);
}
