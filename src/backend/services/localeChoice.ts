import { SERVER_URL } from '#/backend/config';
import { addToStorage, getFromStorage } from '#/backend/storage/durableStore';
import { setLocaleHost } from '#/locale/localeHost';

const LOCALE_KEY = 'xelto_ui_locale';

/** Keeps the chosen language on the phone and with the server. */
export function connectLocale(): void {
  setLocaleHost({
    readChoice: () => getFromStorage({ key: LOCALE_KEY }),
    keepChoice: (locale) => addToStorage({ key: LOCALE_KEY, value: locale }),
    reportChoice: async (locale) => {
      // Only a change of language needs these two: the start does without them.
      const { getStoredAuthToken } = await import('#/backend/session/authSession');
      if (!(await getStoredAuthToken())) return;
      const { RequestHandler } = await import('#/backend/http/requestHandler');
      await RequestHandler.put({ url: `${SERVER_URL}/account/locale`, data: { locale } });
    },
  });
}
