import { languages } from '#/locale/languages';
import type { LocaleCode } from '#/locale/translate';

export const PERSIAN_WEEKDAYS = languages.fa.shortWeekdays;

/** Above a month whose weeks begin as the language has it. */
export function weekdayLabels(locale: LocaleCode): string[] {
  const { shortWeekdays, firstWeekday } = languages[locale];
  const first = (firstWeekday + 1) % 7;
  return [...shortWeekdays.slice(first), ...shortWeekdays.slice(0, first)];
}
