import { createDisplayNumberFormat } from '#/locale/digits';

/** A measured value with so many decimals, in Latin digits and without separators. */
export const plainNumber = (value: number | null | undefined, decimals: number): string =>
  createDisplayNumberFormat('en', {
    useGrouping: false,
    minimumFractionDigits: decimals,
    maximumFractionDigits: decimals,
  }).format(value);
