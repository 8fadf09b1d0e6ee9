import { keepFormatters } from './formatters';
import { languages } from './languages';
import type { LocaleCode } from './texts';

/** Stands for a value that is absent or not a number. */
export const MISSING = '—';

/** As in clocks and dates: 5 is "05". */
export const twoDigits = (value: number): string => String(Math.floor(value)).padStart(2, '0');

/** While set, measured data are written with Latin digits in every language. */
export const LATIN_DATA_NUMBERS_PREVIEW = true;

// Runs for every text that is shown, and hardly any has one.
export const decimalDot = (text: string): string =>
  text.includes('٫') ? text.replaceAll('٫', '.') : text;

/** Persian (U+06F0 on) and Arabic-Indic (U+0660 on) digits have their value in the low four bits. */
export const foldDigits = (text: string): string =>
  text.replace(/[۰-۹٠-٩]/g, (digit) => String(digit.charCodeAt(0) & 15));

/** ASCII digits as the language writes them. */
export function displayInputDigits(text: string, locale: LocaleCode): string {
  const zero = languages[locale].zero.charCodeAt(0);
  return text.replace(/\d/g, (digit) => String.fromCharCode(zero + Number(digit)));
}

const LATIN_SIGNS: Record<string, string> = { '٫': '.', '٬': ',', '٪': '%', '\u061C': '\u200E' };

/** iPhones write the language's own digits and signs, whatever they are asked for. */
const latinNumber = (text: string): string =>
  foldDigits(text).replace(/[٫٬٪\u061C]/g, (sign) => LATIN_SIGNS[sign] ?? sign);

export interface DisplayNumberFormat {
  format(value: unknown): string;
  formatToParts(value: unknown): Intl.NumberFormatPart[];
  resolvedOptions(): Intl.ResolvedNumberFormatOptions;
}

/** Formatters are shared: asking again with the same arguments costs next to nothing. */
export const createDisplayNumberFormat: (
  locale?: string,
  options?: Intl.NumberFormatOptions,
) => DisplayNumberFormat = keepFormatters((locale, options: Intl.NumberFormatOptions = {}) => {
  const latin = LATIN_DATA_NUMBERS_PREVIEW;
  const formatter = new Intl.NumberFormat(
    locale,
    latin ? { ...options, numberingSystem: 'latn' } : options,
  );
  const written = latin ? latinNumber : decimalDot;

  /** The number to show, or null. What rounds to zero is zero: "-0" says nothing. */
  function shown(value: unknown): number | null {
    const number = value === null || value === undefined ? Number.NaN : Number(value);
    if (!Number.isFinite(number)) return null;
    if (number > 0 || Object.is(number, 0)) return number;
    return /[1-9]/.test(foldDigits(formatter.format(number))) ? number : 0;
  }

  return {
    format(value) {
      const number = shown(value);
      return number === null ? MISSING : written(formatter.format(number));
    },
    formatToParts(value) {
      const number = shown(value);
      if (number === null) return [{ type: 'literal', value: MISSING }];
      return formatter
        .formatToParts(number)
        .map(({ type, value }) => ({ type, value: type === 'decimal' ? '.' : written(value) }));
    },
    resolvedOptions: () => formatter.resolvedOptions(),
  };
});

/** "NaN", "-Infinity", "NaN:NaN", "∞%": what arithmetic leaves behind where a value is missing. */
const NOT_A_NUMBER = /^[-+−]?(?:NaN|Infinity|∞)(?:[:/.](?:NaN|Infinity|∞))*[%٪]?$/;

/** The value as text with ASCII digits, as measured data are shown in every language. */
export function asciiDataDigits(value: unknown): string {
  if (value === null || value === undefined) return MISSING;
  const text = String(value);
  return NOT_A_NUMBER.test(text) ? MISSING : decimalDot(foldDigits(text));
}

export const persianDateDigits = (value: unknown): string =>
  displayInputDigits(asciiDataDigits(value), 'fa');

const NUMERIC_DATE = /(?<!\w)(?:13|14|20)\d\d[-/]\d\d?[-/]\d\d?(?!\w)/;
const PERSIAN_MONTH =
  /(?:^|[\s\d،/])(?:فروردین|اردیبهشت|خرداد|تیر|مرداد|شهریور|مهر|آبان|آذر|دی|بهمن|اسفند)(?=$|[\s\d،/])/;

/** Whether the text is a date, which Persian shows with Persian digits, and not measured data. */
export function isCalendarLabel(value: unknown): boolean {
  const text = asciiDataDigits(value);
  return NUMERIC_DATE.test(text) || PERSIAN_MONTH.test(text);
}

export const normalizePhoneInput = (text: string): string => foldDigits(text).replace(/\D/g, '');

export const normalizeNumericInput = (text: string): string =>
  decimalDot(foldDigits(text)).replaceAll('٬', '').trim();

const COMMON_NAME_FIELDS = ['name', 'en_name', 'fa_name'];

/** The first of the fields that is filled, as text. */
function filled(record: object, fields: readonly string[]): string {
  const names = record as Record<string, unknown>;
  const found = fields.find((name) => names[name]);
  return found ? String(names[found]) : '';
}

/** Of what the server names in English and Persian alone: the Persian name, in Persian. */
export const persianName = (
  { persian_name }: { persian_name?: string | null },
  locale: LocaleCode,
): string => (locale === 'fa' && persian_name?.trim()) || '';

/** The name of a choice that the server offers (a sport, a type), in the language asked for. */
export function optionDisplayName(
  option: object | null | undefined,
  locale: LocaleCode,
  field?: string,
): string {
  if (!option) return '';
  const given = field ? [field] : [];
  return filled(option, [...given, ...languages[locale].nameFields, ...COMMON_NAME_FIELDS]);
}
