import type { LocalWorkoutType } from '#/backend/types';
import { getLocale } from '#/locale/translate';

/** The types a workout can be created with. Their ids are not those of the sport types. */
export const WORKOUT_TYPES = [
  { id: 1, english_name: 'Run', fa: 'دویدن', ar: 'الجري' },
  { id: 2, english_name: 'Bike', fa: 'دوچرخه‌سواری', ar: 'ركوب الدراجات' },
  { id: 3, english_name: 'Swim', fa: 'شنا', ar: 'السباحة' },
  {
    id: 4,
    english_name: 'Brick',
    fa: 'تمرین چندگانه (شنا، دو، دوچرخه)',
    ar: 'تدريب متعدد الرياضات',
  },
  { id: 5, english_name: 'Crosstrain', fa: 'تمرین ترکیبی (کراس ترینینگ)', ar: 'التدريب المتقاطع' },
  { id: 6, english_name: 'Race', fa: 'مسابقه', ar: 'سباق' },
  { id: 7, english_name: 'Day Off', fa: 'روز استراحت', ar: 'يوم راحة' },
  { id: 8, english_name: 'Mountain Bike', fa: 'دوچرخه‌سواری کوهستان', ar: 'الدراجات الجبلية' },
  { id: 9, english_name: 'Strength', fa: 'تمرین قدرتی', ar: 'تمارين القوة' },
  { id: 10, english_name: 'Custom', fa: 'سفارشی', ar: 'مخصص' },
  { id: 11, english_name: 'XC-Ski', fa: 'اسکی صحرانوردی', ar: 'التزلج الريفي' },
  { id: 12, english_name: 'Rowing', fa: 'قایق‌رانی', ar: 'التجديف' },
  { id: 13, english_name: 'Other', fa: 'سایر', ar: 'أخرى' },
  { id: 14, english_name: 'Walk', fa: 'پیاده‌روی', ar: 'المشي' },
] as const;

/** A table over these names doesn't compile while one of them is missing. */
export type WorkoutTypeName = (typeof WORKOUT_TYPES)[number]['english_name'];

export function getLocalWorkoutTypes(): LocalWorkoutType[] {
  const locale = getLocale();
  return WORKOUT_TYPES.map(({ id, english_name, ...names }) => ({
    id,
    english_name,
    name: { en: english_name, ...names }[locale],
  }));
}
