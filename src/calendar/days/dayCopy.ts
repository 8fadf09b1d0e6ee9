import { getLocale, type LocaleCode, t } from '#/locale/translate';

/** The words of an empty day and of durations. */
export const calendarDayCopy = (locale: LocaleCode = getLocale()) => ({
  empty: t('calendarDay.empty', null, locale),
  rest: t('calendarDay.rest', null, locale),
  hour: t('calendarDay.hour', null, locale),
  minute: t('calendarDay.minute', null, locale),
  second: t('calendarDay.second', null, locale),
});

/** "1:05:00" becomes "1 h 5 min"; what is no duration stays as it is. */
export function calendarReadableDuration(text: string, locale: LocaleCode = getLocale()): string {
  const parts = /^(\d+):(\d{2})(?::(\d{2}))?$/.exec(text)?.slice(1).filter(Boolean).map(Number);
  if (!parts) return text;
  const copy = calendarDayCopy(locale);
  const units = [copy.hour, copy.minute, copy.second].slice(-parts.length);
  const words = parts.map((part, at) => part > 0 && `${part} ${units[at]}`).filter(Boolean);
  return words.join(' ') || `0 ${copy.second}`;
}
