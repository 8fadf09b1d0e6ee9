import { addToStorage, getFromStorage } from '#/backend/storage/durableStore';
import { createHeld, useHeld } from '#/backend/store/held';
import { overrideColourScheme } from '#/platform/colourScheme';
import type { ThemeName } from './tokens';

const THEME_KEY = 'xelto_theme_preference';
/** Set once an installation has been switched to dark; from then on the user's choice stands. */
const ROLLOUT_KEY = 'xelto_graphite_dark_rollout_v1';

const current = createHeld<ThemeName>('dark');
let choices = 0;

export const { get: getThemePreference, subscribe: subscribeThemePreference } = current;

function setRuntimeTheme(theme: ThemeName): void {
  current.set(theme);
  overrideColourScheme(theme);
}

async function storeTheme(theme: ThemeName): Promise<void> {
  await addToStorage({ key: THEME_KEY, value: theme });
  await addToStorage({ key: ROLLOUT_KEY, value: true });
}

/** Shows the theme at once; completes when the choice is stored. */
export async function applyThemePreference(theme: ThemeName): Promise<void> {
  choices += 1;
  setRuntimeTheme(theme);
  await storeTheme(theme);
}

/** Gives way to a choice that the user makes meanwhile. */
export async function restoreThemePreference(): Promise<ThemeName> {
  const choicesBefore = choices;
  const [stored, rolledOut] = await Promise.all([
    getFromStorage({ key: THEME_KEY, defaultValue: null }),
    getFromStorage({ key: ROLLOUT_KEY, defaultValue: false }),
  ]);
  if (choices !== choicesBefore) return current.get();
  if (rolledOut === true) {
    setRuntimeTheme(stored === 'light' ? 'light' : 'dark');
  } else {
    setRuntimeTheme('dark');
    await storeTheme('dark');
  }
  return current.get();
}

export const useAppThemePreference = (): ThemeName => useHeld(current);
