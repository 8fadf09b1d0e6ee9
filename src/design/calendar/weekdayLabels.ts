import { languages } from '#/locale/languages';
import type { LocaleCode } from '#/locale/translate';

export const PERSIAN_WEEKDAYS = languages.fa.weekdays;

/** Calendars whose weeks begin on another day give their own. */
export const weekdayLabels: Record<LocaleCode, readonly string[]> = {
  fa: PERSIAN_WEEKDAYS,
  ar: ['سبت', 'أحد', 'اثن', 'ثلا', 'أرب', 'خمي', 'جمع'],
  en: ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun'],
};
