import { getLocale } from '#/locale/translate';

export interface CalendarDayCopy {
  empty: string;
  rest: string;
  hour: string;
  minute: string;
  second: string;
}

const copies = new Map<string, CalendarDayCopy>([
  [
    'fa',
    {
      empty: 'تمرینی برنامه‌ریزی نشده',
      rest: 'استراحت',
      hour: 'ساعت',
      minute: 'دقیقه',
      second: 'ثانیه',
    },
  ],
  ['en', { empty: 'No workout planned', rest: 'Rest', hour: 'h', minute: 'min', second: 'sec' }],
  [
    'ar',
    {
      empty: 'لا يوجد تمرين مخطط',
      rest: 'راحة',
      hour: 'ساعة',
      minute: 'دقيقة',
      second: 'ثانية',
    },
  ],
]);

/** The words of an empty day and of durations; nothing for a language the app doesn't speak. */
export const calendarDayCopy = (locale: string = getLocale()): CalendarDayCopy | undefined =>
  copies.get(locale);

/** "1:05:00" becomes "1 h 5 min"; what is no duration stays as it is. */
export function calendarReadableDuration(text: string, locale: string = getLocale()): string {
  const copy = calendarDayCopy(locale);
  const parts = /^(\d+):(\d{2})(?::(\d{2}))?$/.exec(text)?.slice(1).filter(Boolean).map(Number);
  if (!copy || !parts) return text;
  const units = [copy.hour, copy.minute, copy.second].slice(-parts.length);
  const words = parts.map((part, at) => part > 0 && `${part} ${units[at]}`).filter(Boolean);
  return words.join(' ') || `0 ${copy.second}`;
}
