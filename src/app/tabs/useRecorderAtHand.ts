import { useEffect } from 'react';
import { whenIdle } from '#/platform/idle';
import { useAppReturn } from '#/shell/requests/useSignals';
import { recorderScreens } from '../screens';

function fetchRecorder(): void {
  if (process.env.EXPO_OS !== 'web') return;
  for (const screen of recorderScreens) screen.preload().catch(() => undefined);
}

/** Browsers fetch a screen when it is first opened: too late for one that is wanted out of doors. */
export function useRecorderAtHand(): void {
  useEffect(() => whenIdle(fetchRecorder), []);
  useAppReturn(fetchRecorder);
}
