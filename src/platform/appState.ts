import { AppState } from 'react-native';

export const isAppActive = (): boolean => AppState.currentState === 'active';

/** Calls back with true when the app comes to the foreground and false when it leaves it. */
export function subscribeAppActive(listener: (active: boolean) => void): () => void {
  const subscription = AppState.addEventListener('change', (state) => listener(state === 'active'));
  return () => subscription.remove();
}

let questions = 0;

/** For what the system asks the user over the app: Android takes the app out of front meanwhile. */
export async function whileAsking<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
  questions += 1;
  try {
    return await ask();
  } finally {
    questions -= 1;
  }
}

/** Calls back when the app is in front again; a question of the system over it is no absence. */
export function subscribeAppFront(listener: () => void): () => void {
  let away = AppState.currentState === 'background';
  const subscription = AppState.addEventListener('change', (state) => {
    if (state === 'background' && questions === 0) away = true;
    if (state !== 'active' || !away) return;
    away = false;
    listener();
  });
  return () => subscription.remove();
}
