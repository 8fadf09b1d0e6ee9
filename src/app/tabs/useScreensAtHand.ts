import { useEffect } from 'react';
import { after } from '#/platform/after';
import { useAppReturn } from '#/shell/requests/useSignals';
import { screensAtHand } from '../screens';

/** Until then the home itself is loading. */
const SETTLED_MS = 2500;

/** One after the other: a press meanwhile waits for one screen, not for all. */
async function fetchScreens(): Promise<void> {
  if (process.env.EXPO_OS !== 'web') return;
  for (const screen of screensAtHand) await screen.preload().catch(() => undefined);
}

/**
 * Browsers fetch a screen when it is first opened: long after the press, and too late for a recorder that is
 * wanted out of doors.
 */
export function useScreensAtHand(): void {
  useEffect(() => after(SETTLED_MS, fetchScreens), []);
  useAppReturn(fetchScreens);
}
