/*
 * Writes the names of calculation methods and zones in the user's language. For Persian, known
 * English terms are replaced inside the name and the rest stays, so a partly known name comes out
 * mixed. For Arabic, just whole zone labels are looked up; what isn't found there takes the
 * general path, which adapts the digits. The term list feeds both the search pattern and the
 * lookup, so a new pair needs to be added in one place.
 */
import { displayInputDigits } from '#/locale/digits';
import type { LocaleCode } from '#/locale/translate';

/** English terms of method and zone names in Persian; where two fit, the first one holds. */
export const ZONE_METHOD_TERMS_FA: readonly (readonly [english: string, persian: string])[] = [
  ['BCF/ABCC/WCPP Revised', 'بی‌سی‌اف/ای‌بی‌سی‌سی/دبلیوسی‌پی‌پی، بازنگری‌شده'],
  ['Peter Keen', 'پیتر کین'],
  ['Ric Stern', 'ریک استرن'],
  ['Sally Edwards', 'سالی ادواردز'],
  ['Timex Manual Entry', 'تایمکس، ورود دستی'],
  ['Timex', 'تایمکس'],
  ['ACSM', 'ای‌سی‌اس‌ام'],
  ['Linear', 'خطی'],
  ['PZI', 'پی‌زدآی'],
  ['for', 'برای'],
  ['CycleSmart', 'سایکل‌اسمارت'],
  ['USAC', 'یواس‌ای‌سی'],
  ['Joe Friel', 'جو فریل'],
  ['Andy Coggan', 'اندی کوگان'],
  ['Jack Daniels', 'جک دنیلز'],
  ['Daniels', 'دنیلز'],
  ['TrainingPeaks', 'ترینینگ‌پیکس'],
  ['British Cycling', 'دوچرخه‌سواری بریتانیا'],
  ['Lactate Threshold', 'آستانه لاکتات'],
  ['Threshold Heart Rate', 'ضربان آستانه'],
  ['Max Heart Rate', 'حداکثر ضربان'],
  ['Maximum Heart Rate', 'حداکثر ضربان'],
  ['Heart Rate Reserve', 'ضربان ذخیره'],
  ['Threshold Pace', 'پیس آستانه'],
  ['MyProCoach', 'مای‌پروکوچ'],
  ['Durata Training', 'دوراتا ترینینگ'],
  ['Karvonen', 'کاروونن'],
  ['Stryd', 'استراید'],
  ['CTS', 'سی‌تی‌اس'],
  ['USAT', 'یواس‌ای‌تی'],
  ['Running', 'دویدن'],
  ['Cycling', 'دوچرخه‌سواری'],
  ['Swimming', 'شنا'],
  ['Run', 'دویدن'],
  ['Bike', 'دوچرخه'],
  ['Swim', 'شنا'],
  ['Friel', 'فریل'],
  ['Active Recovery', 'ریکاوری فعال'],
  ['Aerobic Capacity', 'ظرفیت هوازی'],
  ['Anaerobic Capacity', 'ظرفیت بی‌هوازی'],
  ['Endurance', 'استقامت'],
  ['Recovery', 'ریکاوری'],
  ['Threshold', 'آستانه'],
  ['Tempo', 'تمپو'],
  ['VO2 Max', 'توان هوازی بیشینه'],
  ['Maximum', 'بیشینه'],
  ['Zones', 'نواحی'],
  ['Zone', 'ناحیه'],
  ['LTHR', 'ضربان آستانه'],
  ['HRmax', 'حداکثر ضربان'],
  ['MHR', 'حداکثر ضربان'],
  ['HRR', 'ضربان ذخیره'],
  ['HR', 'ضربان'],
  ['Aerobic', 'هوازی'],
  ['Neuromuscular', 'عصبی‌عضلانی'],
  ['Distance and Time', 'مسافت و زمان'],
];

const persianTerms = new Map(ZONE_METHOD_TERMS_FA);

// Whole words only: the "for" in "Comfort" is none.
const terms = ZONE_METHOD_TERMS_FA.map(([english]) => english).join('|');
/**
 * At one position the first matching alternative wins, so a longer term must stand before its
 * beginning in the list: "Threshold Heart Rate" before "Threshold", or "Heart Rate" would stay
 * English. Terms enter the pattern unescaped, so one with brackets or a plus sign would change its
 * meaning. Case counts, and just Latin letters block a match: "Zone" is found in "Zone2".
 */
const anyTerm = new RegExp(`(?<![A-Za-z])(?:${terms})(?![A-Za-z])`, 'g');

/** The name of a calculation method, or the label of a zone, as the language writes it. */
export function zoneMethodName(record: { name?: string | null }, locale: LocaleCode): string {
  const name = record.name ?? '';
  const translated =
    locale === 'fa' ? name.replace(anyTerm, (term) => persianTerms.get(term) ?? term) : name;
  // This replacement runs for each locale, on names that already start with this Persian word and
  // a number. It accepts Latin and Persian digits because the digits have been adapted by then,
  // and the lookahead leaves the number in place.
  return displayInputDigits(translated, locale).replace(/^زون(?=\s+[\d۰-۹])/, 'ناحیه');
}

/** What the zones of a method are called in Arabic, where methods keep their own names. */
const arabicZoneNames = new Map([
  ['Active Recovery', 'التعافي النشط'],
  ['Recovery', 'التعافي'],
  ['Endurance', 'التحمل'],
  ['Aerobic', 'الجهد الهوائي'],
  ['Tempo', 'الإيقاع'],
  ['Threshold', 'العتبة'],
  ['VO2 Max', 'أقصى استهلاك للأكسجين'],
  ['Anaerobic Capacity', 'القدرة اللاهوائية'],
  ['Neuromuscular', 'الجهد العصبي العضلي'],
]);

export function zoneLabel(label: string | null | undefined, locale: LocaleCode): string {
  // The whole trimmed label must match: "Tempo" is translated, "Zone 3 Tempo" isn't. A missing
  // label becomes an empty string, which isn't in the map.
  const arabic = locale === 'ar' ? arabicZoneNames.get(label?.trim() ?? '') : undefined;
  return arabic ?? zoneMethodName({ name: label }, locale);
}
