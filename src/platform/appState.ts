import { AppState } from 'react-native';
import { after } from './after';

export const isAppActive = (): boolean => AppState.currentState === 'active';

/** Calls back with true when the app comes to the foreground and false when it leaves it. */
export function subscribeAppActive(listener: (active: boolean) => void): () => void {
  const subscription = AppState.addEventListener('change', (state) => listener(state === 'active'));
  return () => subscription.remove();
}

export interface AppFront {
  isActive: () => boolean;
  subscribe: (listener: (active: boolean) => void) => () => void;
}

export const appFront: AppFront = { isActive: isAppActive, subscribe: subscribeAppActive };

/** Settles once the app is in front. */
export const untilAppActive = ({ isActive, subscribe } = appFront): Promise<void> =>
  new Promise((resolve) => {
    if (isActive()) return resolve();
    const stop = subscribe((active) => {
      if (!active) return;
      stop();
      resolve();
    });
  });

/** Runs whenever the app comes back to the front, having left it meanwhile. */
function watchReturn(returned: () => void): () => void {
  let left = false;
  const subscription = AppState.addEventListener('change', (state) => {
    if (state !== 'active') left = true;
    else if (left) returned();
  });
  return () => subscription.remove();
}

const questions = new Set<object>();

/**
 * For what the system asks the user over the app: Android takes the app out of front meanwhile. Some
 * questions are never answered, so that each is over once the app is in front again.
 */
export async function whileAsking<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
  const question = {};
  questions.add(question);
  const stop = watchReturn(() => questions.delete(question));
  try {
    return await ask();
  } finally {
    stop();
    questions.delete(question);
  }
}

/** Longer than the system takes to lay a question over the app. */
const LONGEST_OPENING_MS = 5000;

/** Asks, and waits until the app is in front again, whether or not an answer has come by then. */
export async function untilAsked(ask: () => Promise<unknown>): Promise<void> {
  let stops: (() => void)[] = [];
  await new Promise<void>((resolve) => {
    const endInFront = () => void untilAppActive().then(resolve);
    stops = [watchReturn(resolve), after(LONGEST_OPENING_MS, endInFront)];
    // Android reports the answer a moment before the app is back.
    whileAsking(ask).then(endInFront, endInFront);
  });
  for (const stop of stops) stop();
}

/**
 * Calls back with true when the app is put away and with false when it is in front again; a question
 * of the system over it is no absence.
 */
export function subscribeAppAway(listener: (away: boolean) => void): () => void {
  let away = AppState.currentState === 'background';
  const subscription = AppState.addEventListener('change', (state) => {
    const before = away;
    if (state === 'background' && questions.size === 0) away = true;
    if (state === 'active') away = false;
    if (away !== before) listener(away);
  });
  return () => subscription.remove();
}

export const subscribeAppFront = (listener: () => void): (() => void) =>
  subscribeAppAway((away) => {
    if (!away) listener();
  });
