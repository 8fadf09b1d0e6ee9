import type { LocaleCode } from './texts';

interface Language {
  /** In which days are counted and dates written; Jalali dates have Persian digits. */
  calendar: 'jalali' | 'gregorian';
  /** Short Gregorian dates are written 2024-03-20, and not as the platform would. */
  isoDates: boolean;
  isRtl: boolean;
  /** Latin ones have capitals, and the fonts that charts ask for. */
  letters: 'arabic' | 'latin';
  /** The first of its digits, after which the others come. */
  zero: string;
  /** What the platform is asked for to name Gregorian days and months. */
  tag: string;
  /** With what weeks begin where a date is chosen, as dates count them: Monday or Saturday. */
  firstWeekday: 1 | 6;
  /** From Saturday on, as all of them. */
  weekdays: readonly string[];
  /** Above the columns of a month. */
  shortWeekdays: readonly string[];
  /** Their first letters tell the weekdays apart. */
  hasWeekdayLetters: boolean;
  /** Those of the Jalali calendar. */
  months: readonly string[];
  /** Under which the server has a thing's name in the language; the first that is filled counts. */
  nameFields: readonly string[];
}

/** All that sets the languages apart, but for their texts. */
export const languages: Readonly<Record<LocaleCode, Language>> = {
  fa: {
    calendar: 'jalali',
    isoDates: false,
    isRtl: true,
    letters: 'arabic',
    zero: '۰',
    tag: 'ar',
    firstWeekday: 6,
    weekdays: ['شنبه', 'یکشنبه', 'دوشنبه', 'سه‌شنبه', 'چهارشنبه', 'پنجشنبه', 'جمعه'],
    shortWeekdays: ['ش', 'ی', 'د', 'س', 'چ', 'پ', 'ج'],
    hasWeekdayLetters: true,
    months: [
      ...['فروردین', 'اردیبهشت', 'خرداد', 'تیر', 'مرداد', 'شهریور'],
      ...['مهر', 'آبان', 'آذر', 'دی', 'بهمن', 'اسفند'],
    ],
    nameFields: ['persian_name', 'fa_name'],
  },
  ar: {
    calendar: 'gregorian',
    isoDates: false,
    isRtl: true,
    letters: 'arabic',
    zero: '٠',
    tag: 'ar',
    firstWeekday: 6,
    weekdays: ['السبت', 'الأحد', 'الاثنين', 'الثلاثاء', 'الأربعاء', 'الخميس', 'الجمعة'],
    shortWeekdays: ['سبت', 'أحد', 'اثن', 'ثلا', 'أرب', 'خمي', 'جمع'],
    hasWeekdayLetters: false,
    months: [
      ...['فروردين', 'أرديبهشت', 'خرداد', 'تير', 'مرداد', 'شهريور'],
      ...['مهر', 'آبان', 'آذر', 'دي', 'بهمن', 'إسفند'],
    ],
    nameFields: ['arabic_name', 'ar_name'],
  },
  en: {
    calendar: 'gregorian',
    isoDates: true,
    isRtl: false,
    letters: 'latin',
    zero: '0',
    tag: 'en-GB',
    firstWeekday: 1,
    weekdays: ['Sat', 'Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri'],
    shortWeekdays: ['Sat', 'Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri'],
    hasWeekdayLetters: false,
    months: [
      ...['Farvardin', 'Ordibehesht', 'Khordad', 'Tir', 'Mordad', 'Shahrivar'],
      ...['Mehr', 'Aban', 'Azar', 'Dey', 'Bahman', 'Esfand'],
    ],
    nameFields: ['en_name', 'english_name'],
  },
};
