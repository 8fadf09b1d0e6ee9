import type { LocaleCode } from '#/locale/translate';

/** Each language by its own name, in the order in which they are offered. */
export const localeLabels: Record<LocaleCode, string> = {
  fa: 'settings.localeFa',
  ar: 'settings.localeAr',
  en: 'settings.localeEn',
};
