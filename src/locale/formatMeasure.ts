import { createDisplayNumberFormat } from './digits';
import { getLocale } from './translate';

/** A number in the user's language, with no more decimals than asked for. */
export const formatMeasure = (value: unknown, maximumFractionDigits = 0): string =>
  createDisplayNumberFormat(getLocale(), { maximumFractionDigits }).format(value);
