import { clockText } from '#/locale/clockText';
import { displayInputDigits, foldDigits, MISSING, twoDigits } from '#/locale/digits';
import { getLocale } from '#/locale/translate';
import { SLOWEST_KMH } from '../statistics/recordingTotals';

/** A language chosen for the recorder alone; "app" follows the app. */
export type DisplayLanguage = 'app' | 'fa' | 'en';

/** 1:02:05, or 02:05 for less than an hour. */
export function formatTime(seconds: number): string {
  const whole = Math.max(0, Math.floor(seconds));
  const hours = whole >= 3600 ? `${Math.floor(whole / 3600)}:` : '';
  return `${hours}${twoDigits((whole / 60) % 60)}:${twoDigits(whole % 60)}`;
}

/** Minutes and seconds for a kilometre. */
export function pace(kmh: number | null | undefined): string {
  if (typeof kmh !== 'number' || !Number.isFinite(kmh) || kmh < SLOWEST_KMH) return MISSING;
  return clockText(Math.round(3600 / kmh));
}

/** A fixed number of decimals, or a dash where there is no value. */
export function decimals(value: number | null | undefined, count = 0): string {
  if (typeof value !== 'number' || !Number.isFinite(value)) return MISSING;
  const scale = 10 ** count;
  // Halves go away from zero, also those that binary fractions miss by a hair.
  const rounded = Math.round(Math.abs(value) * scale * (1 + Number.EPSILON)) / scale;
  return (value < 0 && rounded > 0 ? -rounded : rounded).toFixed(count);
}

/** The text with the digits of a language; nothing else in it changes. */
export function recorderDigits(value: string | number, language: DisplayLanguage = 'app'): string {
  const locale = language === 'app' ? getLocale() : language;
  return displayInputDigits(foldDigits(String(value)), locale);
}

const PERSIAN_UNITS: Record<string, string> = {
  W: 'وات',
  km: 'کیلومتر',
  'km/h': 'کیلومتر/ساعت',
  'min/km': 'دقیقه/کیلومتر',
  bpm: 'ضربه/دقیقه',
  rpm: 'دور/دقیقه',
  spm: 'گام/دقیقه',
  'kcal ≈': 'کیلوکالری ≈',
  'NP · W': 'NP · وات',
};

export function recorderUnit(unit: string, language: DisplayLanguage = 'app'): string {
  const persian = (language === 'app' ? getLocale() : language) === 'fa';
  return (persian && PERSIAN_UNITS[unit]) || unit;
}
