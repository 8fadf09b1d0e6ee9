import { useSyncExternalStore } from 'react';
import { SERVER_URL } from '#/backend/config';
import { addToStorage } from '#/backend/storage/durableStore';
import { LOCALE_KEY } from './startLocale';
import { loadTextsInUse } from './texts';
import {
  getLocale,
  isRtlLocale,
  type LocaleCode,
  setRuntimeLocale,
  subscribeLocale,
} from './translate';

export interface LocaleState {
  locale: LocaleCode;
  setLocale(locale: LocaleCode): Promise<void>;
  isRtl: boolean;
}

/** The calling component is drawn again after every change of the language. */
export function useLocale(): LocaleState {
  const locale = useSyncExternalStore(subscribeLocale, getLocale, getLocale);
  return { locale, setLocale, isRtl: isRtlLocale(locale) };
}

let choices = 0;
let reports: Promise<void> = Promise.resolve();

/** Switches the app to the user's choice, keeps it, and tells the server in the background. */
export async function setLocale(locale: LocaleCode): Promise<void> {
  const choice = ++choices;
  const isLatest = () => choice === choices;
  await loadTextsInUse(locale);
  if (!isLatest()) return;
  setRuntimeLocale(locale);
  await addToStorage({ key: LOCALE_KEY, value: locale });
  // One report at a time and only the latest choice, or the server might keep an earlier one.
  reports = reports
    .then(() => (isLatest() ? reportLocale(locale) : undefined))
    .catch(() => undefined);
}

/** The session and the request layer look texts up themselves, so they are reached only here. */
async function reportLocale(locale: LocaleCode): Promise<void> {
  const { getStoredAuthToken } = await import('#/backend/session/authSession');
  if (!(await getStoredAuthToken())) return;
  const { RequestHandler } = await import('#/backend/http/requestHandler');
  await RequestHandler.put({ url: `${SERVER_URL}/account/locale`, data: { locale } });
}
