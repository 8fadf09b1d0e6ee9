import { createContext, useContext, useSyncExternalStore } from 'react';
import { neverChanges } from '#/platform/neverChanges';
import { localeHost } from './localeHost';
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

/** The language that what is below follows, where that isn't to change together with the app's. */
export const LocaleContext = createContext<LocaleCode | null>(null);

/** The calling component is drawn again after every change of the language. */
export function useLocale(): LocaleState {
  const given = useContext(LocaleContext);
  const current = useSyncExternalStore(
    given ? neverChanges : subscribeLocale,
    getLocale,
    getLocale,
  );
  const locale = given ?? current;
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
  await localeHost().keepChoice(locale);
  // One report at a time and only the latest choice, or the server might keep an earlier one.
  reports = reports
    .then(() => (isLatest() ? localeHost().reportChoice(locale) : undefined))
    .catch(() => undefined);
}
