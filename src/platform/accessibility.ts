import { AccessibilityInfo } from 'react-native';

export type AccessibilitySetting = 'reduceMotion' | 'reduceTransparency';

/** Reports the setting at once and at every change; the answer stops it. */
export function watchAccessibility(
  setting: AccessibilitySetting,
  listener: (on: boolean) => void,
): () => void {
  let stopped = false;
  const ask =
    setting === 'reduceMotion'
      ? AccessibilityInfo.isReduceMotionEnabled()
      : AccessibilityInfo.isReduceTransparencyEnabled();
  ask.then((on) => !stopped && listener(on)).catch(() => undefined);
  const subscription = AccessibilityInfo.addEventListener(`${setting}Changed`, listener);
  return () => {
    stopped = true;
    subscription.remove();
  };
}
