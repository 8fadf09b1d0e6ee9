import { getStoredAuthToken } from '#/backend/session/authSession';
import { knownLocale } from '#/locale/startLocale';
import { loadAppTexts } from '#/locale/translate';
import { lazyScreen } from './lazyScreen';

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

/** Fetches the tabs for whoever is signed in, while the start is still deciding. */
export function preloadTabs(): void {
  getStoredAuthToken()
    .then((token) => (token ? Tab.preload() : undefined))
    .catch(() => undefined);
}
