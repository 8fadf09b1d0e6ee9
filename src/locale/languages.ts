import type { LocaleCode } from './texts';

interface Language {
  /** In which days are counted and dates written; Jalali dates have Persian digits. */
  calendar: 'jalali' | 'gregorian';
  isRtl: boolean;
  /** The first of its digits, after which the others come. */
  zero: string;
  /** What the platform is asked for to name Gregorian days and months. */
  tag: string;
  /** The day on which weeks begin, as dates count them: Monday or Saturday. */
  firstWeekday: 1 | 6;
  /** Above the columns of a calendar, from Saturday on. */
  weekdays: readonly string[];
  /** Those of the Jalali calendar. */
  months: readonly string[];
}

/** All that sets the languages apart, but for their texts. */
export const languages: Readonly<Record<LocaleCode, Language>> = {
  fa: {
    calendar: 'jalali',
    isRtl: true,
    zero: '۰',
    tag: 'ar',
    firstWeekday: 6,
    weekdays: ['ش', 'ی', 'د', 'س', 'چ', 'پ', 'ج'],
    months: [
      ...['فروردین', 'اردیبهشت', 'خرداد', 'تیر', 'مرداد', 'شهریور'],
      ...['مهر', 'آبان', 'آذر', 'دی', 'بهمن', 'اسفند'],
    ],
  },
  ar: {
    calendar: 'gregorian',
    isRtl: true,
    zero: '٠',
    tag: 'ar',
    firstWeekday: 6,
    weekdays: ['السبت', 'الأحد', 'الاثنين', 'الثلاثاء', 'الأربعاء', 'الخميس', 'الجمعة'],
    months: [
      ...['فروردين', 'أرديبهشت', 'خرداد', 'تير', 'مرداد', 'شهريور'],
      ...['مهر', 'آبان', 'آذر', 'دي', 'بهمن', 'إسفند'],
    ],
  },
  en: {
    calendar: 'gregorian',
    isRtl: false,
    zero: '0',
    tag: 'en-GB',
    firstWeekday: 1,
    weekdays: ['Sat', 'Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri'],
    months: [
      ...['Farvardin', 'Ordibehesht', 'Khordad', 'Tir', 'Mordad', 'Shahrivar'],
      ...['Mehr', 'Aban', 'Azar', 'Dey', 'Bahman', 'Esfand'],
    ],
  },
};
