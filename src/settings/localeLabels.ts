import type { TextKey } from '#/locale/texts';
import type { LocaleCode } from '#/locale/translate';

/** Each language by its own name, in the order in which they are offered. */
export const localeLabels: Record<LocaleCode, TextKey> = {
  fa: 'settings.localeFa',
  ar: 'settings.localeAr',
  en: 'settings.localeEn',
};
