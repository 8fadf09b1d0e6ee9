import { useSyncExternalStore } from 'react';
import { isAppActive, subscribeAppActive } from '#/platform/appState';

/** Whether the app is in front. */
export const useAppActive = (): boolean => useSyncExternalStore(subscribeAppActive, isAppActive);
