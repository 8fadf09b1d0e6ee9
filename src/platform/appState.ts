import { AppState } from 'react-native';

export const isAppActive = (): boolean => AppState.currentState === 'active';

/** Calls back with true when the app comes to the foreground and false when it leaves it. */
export function subscribeAppActive(listener: (active: boolean) => void): () => void {
  const subscription = AppState.addEventListener('change', (state) => listener(state === 'active'));
  return () => subscription.remove();
}

/** Calls back when the app is in front again; on iPhones a system dialog over it is no absence. */
export function subscribeAppFront(listener: () => void): () => void {
  let away = AppState.currentState === 'background';
  const subscription = AppState.addEventListener('change', (state) => {
    if (state === 'background') away = true;
    if (state !== 'active' || !away) return;
    away = false;
    listener();
  });
  return () => subscription.remove();
}
