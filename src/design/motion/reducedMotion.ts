import { useSyncExternalStore } from 'react';
import { AccessibilityInfo } from 'react-native';
import { neverChanges } from '#/platform/neverChanges';

/** Undefined until the system has answered. */
let reduced: boolean | undefined;
/** Counts what the system reported, so that a late answer doesn't undo a newer notification. */
let reports = 0;
let stopWatching: (() => void) | undefined;
const listeners = new Set<() => void>();

function report(value: boolean): void {
  reports += 1;
  reduced = value;
  for (const listener of [...listeners]) listener();
}

function watch(): () => void {
  const subscription = AccessibilityInfo.addEventListener('reduceMotionChanged', report);
  const asked = ++reports;
  const answer = (value: boolean) => {
    if (asked === reports) report(value);
  };
  AccessibilityInfo.isReduceMotionEnabled().then(answer, () => answer(true));
  return () => {
    reports += 1;
    // A browser without media queries gives no subscription.
    subscription?.remove();
  };
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  stopWatching ??= watch();
  return () => {
    listeners.delete(listener);
    if (listeners.size > 0) return;
    stopWatching?.();
    stopWatching = undefined;
  };
}

const read = () => reduced;

/** Whether the system asks for less motion; undefined until it has answered. */
export function useReducedMotionPreference(active = true): boolean | undefined {
  return useSyncExternalStore(active ? subscribe : neverChanges, read, read);
}

/** As long as the system hasn't answered, nothing moves. */
export const useReducedMotion = (): boolean => useReducedMotionPreference() ?? true;

/** The same for what isn't drawn, as far as something on the screen has asked the system. */
export const isMotionReduced = (): boolean => reduced ?? true;
