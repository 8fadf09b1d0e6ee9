import { AppState } from 'react-native';

export const isAppActive = (): boolean => AppState.currentState === 'active';

/** Calls back with true when the app comes to the foreground and false when it leaves it. */
export function subscribeAppActive(listener: (active: boolean) => void): () => void {
  const subscription = AppState.addEventListener('change', (state) => listener(state === 'active'));
  return () => subscription.remove();
}

/** Settles once the app is in front. */
export const untilAppActive = (): Promise<void> =>
  new Promise((resolve) => {
    if (isAppActive()) return resolve();
    const stop = subscribeAppActive((active) => {
      if (!active) return;
      stop();
      resolve();
    });
  });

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

/**
 * Calls back with true when the app is put away and with false when it is in front again; a question
 * of the system over it is no absence.
 */
export function subscribeAppAway(listener: (away: boolean) => void): () => void {
  let away = AppState.currentState === 'background';
  const subscription = AppState.addEventListener('change', (state) => {
    const before = away;
    if (state === 'background' && questions === 0) away = true;
    if (state === 'active') away = false;
    if (away !== before) listener(away);
  });
  return () => subscription.remove();
}

export const subscribeAppFront = (listener: () => void): (() => void) =>
  subscribeAppAway((away) => {
    if (!away) listener();
  });
