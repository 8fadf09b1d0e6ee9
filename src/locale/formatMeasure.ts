import { createDisplayNumberFormat } from './digits';
import { getLocale } from './translate';

/** A number in the user's language, with no more decimals than asked for, nor fewer than the least. */
export const formatMeasure = (value: unknown, most = 0, least = 0): string =>
  createDisplayNumberFormat(getLocale(), {
    maximumFractionDigits: most,
    minimumFractionDigits: least,
  }).format(value);

/** Metres as "12.30 km", always with so many decimals. */
export const kilometresText = (metres: number, decimals: number): string =>
  `${formatMeasure(metres / 1000, decimals, decimals)} km`;
