import { addToStorage, getFromStorage } from '#/backend/storage/durableStore';
import { deviceLanguage } from '#/platform/device';
import { ensureNativeLayoutBaseline } from '#/platform/layoutDirection';
import { LOCALES, loadTexts } from './texts';
import { getLocale, setRuntimeLocale } from './translate';

export const LOCALE_KEY = 'xelto_ui_locale';

async function restoreChoice(): Promise<void> {
  const stored = await getFromStorage({ key: LOCALE_KEY });
  const chosen = LOCALES.find((locale) => locale === stored);
  if (chosen) {
    setRuntimeLocale(chosen);
  } else {
    if (deviceLanguage().toLowerCase().startsWith('ar')) setRuntimeLocale('ar');
    await addToStorage({ key: LOCALE_KEY, value: getLocale() });
  }
  await ensureNativeLayoutBaseline();
}

let starting: Promise<void> | undefined;

/**
 * Restores the chosen language and loads its first texts, once for the process. Code that runs
 * without any screen, such as the handler of a push message, awaits it before it looks texts up.
 * Never fails: what can't be read or stored leaves the language as it is.
 */
export function startLocale(): Promise<void> {
  starting ??= restoreChoice()
    .catch(() => undefined)
    .then(() => loadTexts(getLocale(), 'start'))
    .catch(() => undefined);
  return starting;
}
