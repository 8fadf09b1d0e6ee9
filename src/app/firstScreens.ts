import { getStoredAuthToken } from '#/backend/session/authSession';
import { startLocale } from '#/locale/startLocale';
import { loadAppTexts } from '#/locale/translate';
import { lazyScreen } from './lazyScreen';

export const LoginRegister = lazyScreen(
  async () => (await import('./sign-in/LoginRegister')).LoginRegister,
);

/** The tabs come with the home, on which they open, and with the texts of all that they lead to. */
export const Tab = lazyScreen(async () => {
  const home = async () => {
    // Both at once: the list would only then ask for the screen.
    const [{ homeScreens }] = await Promise.all([import('./screens'), import('#/home/Home')]);
    await homeScreens.homeDashboard.preload();
  };
  const [{ MyTabs }] = await Promise.all([
    import('./tabs/MyTabs'),
    startLocale().then(loadAppTexts),
    // Should it not come, its screen says so.
    home().catch(() => undefined),
  ]);
  return MyTabs;
});

/** Fetches the screen that the start will end on, while the start is still deciding. */
export function preloadFirstScreen(): void {
  getStoredAuthToken()
    .then((token) => (token ? Tab : LoginRegister).preload())
    .catch(() => undefined);
}
