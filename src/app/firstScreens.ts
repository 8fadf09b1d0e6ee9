import { getStoredAuthToken } from '#/backend/session/authSession';
import { knownLocale } from '#/locale/startLocale';
import { loadAppTexts } from '#/locale/translate';
import { lazyScreen } from './lazyScreen';

export const LoginRegister = lazyScreen(
  async () => (await import('./sign-in/LoginRegister')).LoginRegister,
  { atOnce: true },
);

/** The tabs come with the texts of all that they lead to. */
export const Tab = lazyScreen(
  async () => {
    const [{ MyTabs }] = await Promise.all([
      import('./tabs/MyTabs'),
      knownLocale().then(loadAppTexts),
    ]);
    return MyTabs;
  },
  { atOnce: true },
);

/** Fetches the screen that the start will end on, while the start is still deciding. */
export function preloadFirstScreen(): void {
  getStoredAuthToken()
    .then((token) => (token ? Tab : LoginRegister).preload())
    .catch(() => undefined);
}
